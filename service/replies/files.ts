import type { MutationContext } from '../backend/functions';
import { documents, pages } from '../chat/artifacts';
import { startSession, type Move } from '../chat/code-sessions';
import { paintPicture } from '../chat/painter';
import type { Reply } from '../chat/reply';
import { leaveFiles, startRun } from '../chat/sandbox';
import { pageFiles, readableFiles, tableFile } from './samples/files';

const PLAN = `# Open workshop

**Saturday, 10 to 4.** Bring something that is broken.

1. Put your thing on the table by the door and write its fault on a card.
2. Find a repairer whose apron has the same colour as the card.
3. Stay. You do the repairing; they tell you how.

| Table | What is mended there |
| --- | --- |
| Green | Clothes and bags |
| Blue | Lamps, kettles, radios |
| Red | Bicycles |
`;

const CLOCK = `<!doctype html>
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 0; display: grid; place-items: center; height: 160px; font: 600 40px system-ui; color: #3a6ea5 }
</style>
<output></output>
<script>
  const show = () => (document.querySelector('output').textContent = new Date().toLocaleTimeString());
  setInterval(show, 1000);
  show();
</script>
`;

const picture = (ctx: MutationContext) => {
  const { url, size, width, height } = paintPicture(ctx, 'The hall at dusk', { width: 640, height: 400 });
  return { name: 'hall.png', path: '/mnt/data/hall.png', type: 'image/png', size, url, width, height };
};

const FORM: Move[] = [{ does: 'Edited form.html', files: 1, takes: 4000 }, { does: 'Ran npm test', commands: 1, takes: 3000 }, { ends: 'finished' }];

export const files: Reply = {
  about: 'A reply that writes a document and a page, starts a code session, and hands over a picture, a page and one file of each kind',
  title: 'An open workshop',
  parts: [
    'I’ll write the invitation first.\n\n',
    {
      step: { kind: 'document', op: 'create', title: 'Open workshop' },
      takes: 1500,
      done: ({ db }) => {
        const made = db.add(documents, { createdAt: Date.now(), title: 'Open workshop', content: PLAN, format: 'markdown', shortId: 'workshop', version: 1 });
        return { ok: true, documentId: made.id };
      },
    },
    'Then a clock for the door.\n\n',
    {
      step: { kind: 'html', op: 'create', mode: 'inline', title: 'Clock' },
      takes: 1500,
      done: ({ db }) => ({ ok: true, htmlId: db.add(pages, { createdAt: Date.now(), title: 'Clock', content: CLOCK, kind: 'inline', shortId: 'clock', version: 1 }).id }),
    },
    'And the sign-up form is now being built on your computer.\n\n',
    {
      step: { kind: 'code', title: 'Build the sign-up form' },
      takes: 400,
      begins: (ctx, { threadId }) => ({ taskId: startSession(ctx, threadId, { title: 'Build the sign-up form', projectId: 'workshop', moves: FORM }).id }),
    },
    'Now a picture of the hall, and a page that tells people their table.\n\n',
    {
      step: { kind: 'python', summary: 'Build the page' },
      begins: (ctx) => ({ runId: startRun(ctx, { code: 'build("site")', takes: 1200, ok: true, result: "'site/index.html'" }) }),
      takes: 1200,
      done: { ok: true, durationMs: 1200 },
    },
    'Here is everything for the workshop, in whatever form people ask for it:\n\n',
    { step: { kind: 'presented' }, takes: 600, begins: (ctx) => ({ files: [picture(ctx), ...leaveFiles(ctx, [...pageFiles, tableFile, ...readableFiles()])] }) },
  ],
};
