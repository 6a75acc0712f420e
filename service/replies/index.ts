import fs from 'node:fs';
import path from 'node:path';

import type { Reply } from '../chat/reply';
import { apps } from './apps';
import { blocks, manyBlocks, values } from './blocks';
import { bursts } from './bursts';
import { charts, longChart } from './charts';
import { allowed, computer } from './computer';
import { document, longBook } from './document';
import { error } from './error';
import { everyday, guessing, thief } from './everyday';
import { files } from './files';
import { lesson } from './lesson';
import { feature, limit, overloaded, pictureLimit, sessionLimit } from './limits';
import { media } from './media';
import { page } from './page';
import { painting } from './painting';
import { picture } from './picture';
import { pictures } from './pictures';
import { plan } from './plan';
import { project } from './project';
import { pull, pulls } from './pull';
import { python } from './python';
import { question } from './question';
import { code, secret } from './secret';
import { manySessions, session, sessions } from './session';
import { sources } from './sources';
import { spreadsheet } from './spreadsheet';
import { steps } from './steps';
import { stopped } from './stopped';
import { visuals } from './visuals';
import { weather } from './weather';
import { stack, work } from './work';

/** Replies with steps. One that is only text is a `.md` file in this folder and needs no line here. */
const withSteps: Record<string, Reply> = {
  allowed,
  apps,
  blocks,
  bursts,
  charts,
  code,
  computer,
  document,
  error,
  everyday,
  feature,
  files,
  guessing,
  lesson,
  limit,
  'long chart': longChart,
  'long document': longBook,
  'many blocks': manyBlocks,
  'many sessions': manySessions,
  media,
  overloaded,
  painting,
  picture,
  page,
  'picture limit': pictureLimit,
  pictures,
  plan,
  project,
  pull,
  pulls,
  python,
  question,
  secret,
  session,
  'session limit': sessionLimit,
  sessions,
  sources,
  spreadsheet,
  stack,
  steps,
  stopped,
  thief,
  values,
  visuals,
  weather,
  work,
};

/** What "show NAME" answers, by name. */
export const replies: ReadonlyMap<string, Reply> = new Map([...readPages(), ...Object.entries(withSteps)].sort(([a], [b]) => a.localeCompare(b)));

function readPages(): [string, Reply][] {
  const names = fs.readdirSync(import.meta.dirname).filter((name) => name.endsWith('.md'));
  return names.map((name) => [path.basename(name, '.md'), readPage(fs.readFileSync(path.join(import.meta.dirname, name), 'utf8'))]);
}

/** What the home page suggests to ask, in the order in which it does. */
export const starters = [...replies.values()].flatMap(({ starter }) => (starter ? [starter] : []));

/** The reply to a message that asks for it by name, in the words of the home page or in its own. */
export function replyFor(content: string): Reply | undefined {
  const name = /^show (.*)$/is.exec(content)?.[1]?.trim().toLowerCase();
  if (name !== undefined) return replies.get(name);
  return [...replies.values()].find(({ starter, answers }) => [starter?.prompt, answers].includes(content.trim()));
}

/**
 * A page begins with "about", "title" and "thought" lines between two rules of three dashes, and with "prompt" and
 * "icon" lines when the home page may suggest it.
 */
function readPage(page: string): Reply {
  const [, head = '', text = page] = /^---\n(.*?)\n---\n+(.*)$/s.exec(page) ?? [];
  const { about = '', title, thought, prompt, icon = '' } = Object.fromEntries(head.split('\n').map((line) => line.split(/: (.*)/s, 2))) as Record<string, string>;
  return { about, title, thought, starter: prompt ? { prompt, icon } : undefined, parts: [text.trimEnd()] };
}
