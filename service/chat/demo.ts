import type { MutationContext } from '../backend/functions';
import { titleFor } from './answers';
import { startProject } from './projects';
import { threads, type Thread } from './rows';
import { addTurn } from './seed';

const HOUR = 3600_000;
const DAY = 24 * HOUR;

type Talk = Partial<Thread> & { ago: number; project?: string; asked: string; title?: string; answer?: string };

const PROJECTS = ['Kitchen garden', 'Lisbon in May', 'Book club'];

/** What the demo account finds in its list. Without an answer a talk has the one that the assistant would give. */
const TALKS: Talk[] = [
  { ago: HOUR / 4, asked: 'Why does the sky turn red at dusk?', unseen: true },
  { ago: 2 * HOUR, asked: 'Cook something with eggs and spinach' },
  { ago: 5 * HOUR, asked: 'Turn down an invitation kindly' },
  {
    ago: 20 * HOUR,
    title: 'Tomatoes: when to plant them out, and how to keep the slugs away',
    asked: 'When can my tomatoes go outside?',
    answer: 'Once the nights stay above 10 °C, in most places from the **middle of May**. Give them a week on a sheltered step first, and lay a ring of coarse sand around each stem against the slugs.',
    project: 'Kitchen garden',
  },
  {
    ago: 3 * DAY,
    title: 'What grows in the shade',
    asked: 'What can I grow on a balcony that faces north?',
    answer: 'Leaves rather than fruit: **lettuce, spinach, chard, mint and parsley** are content with three hours of light.',
    project: 'Kitchen garden',
  },
  {
    ago: 26 * HOUR,
    title: 'Three days on foot',
    asked: 'Three days in Lisbon without a car. Where do I start?',
    answer: 'Start low and early: **Alfama** before nine, when it belongs to its cats. Keep the hills for the tram, Belém for the second morning, and the ferry to Cacilhas for the last evening.',
    project: 'Lisbon in May',
  },
  { ago: 4 * DAY, asked: 'Pack light for three days away', project: 'Lisbon in May' },
  {
    ago: 2 * DAY,
    title: 'Wi-Fi of the summer house',
    asked: 'Remember for me: the router of the summer house is behind the bread box.',
    answer: 'Noted. It’s behind the bread box.',
    pinnedAt: Date.now() - 2 * DAY,
  },
  { ago: 6 * DAY, asked: 'Loosen my back in five minutes', pinnedAt: Date.now() - 5 * DAY },
  { ago: 28 * HOUR, asked: 'Take better photos after dark' },
  {
    ago: 2 * DAY,
    title: 'A name for the boat',
    asked: 'We bought a small blue boat. What do we call it?',
    answer: '**Pilchard.** Small, blue and good company. If that is too fishy: *Afternoon*.',
  },
  {
    ago: 5 * DAY,
    title: 'Sourdough that doesn’t rise',
    asked: 'My sourdough stays flat. Why?',
    answer: 'Most likely it was **cold**. At 20 °C the dough needs nearly twice as long as at 25 °C. Wait until it has grown by half, whatever the clock says.',
  },
  {
    ago: 9 * DAY,
    title: 'How tides work',
    asked: 'Why are there two tides a day?',
    answer: 'The moon pulls the near water more than the earth, and the earth more than the far water. So there is a bulge on **both** sides, and we turn through them once a day.',
  },
  { ago: 40 * DAY, asked: 'show markdown' },
];

/** Gives an account some conversations and projects. */
export function fillDemo({ db }: MutationContext): void {
  const now = Date.now();
  const projects = new Map(PROJECTS.map((name) => [name, startProject(db, { name })]));
  for (const { ago, project, asked, title = titleFor(asked), answer, ...about } of TALKS) {
    const at = now - ago;
    const folderId = project && projects.get(project);
    const { id: threadId } = db.add(threads, { unseen: false, ...about, folderId, title, titleStatus: 'ready', createdAt: at, updatedAt: at });
    addTurn(db, threadId, at, asked, answer);
  }
}
