import { binaryString, decodeText } from '@/foundation/codecs';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { FileProblem } from '@/foundation/file-kinds/limits';

import { addParagraphs } from './add-paragraphs';
import { heading, list } from './block-markdown';
import type { PageContent } from './contents';
import { escapeText } from './inline-markdown';
import { markupText } from './markup-text';
import { headerText, parameterOf, partsBetween, splitPart, type MimePart } from './mime';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { HARD_BREAK } from './styled-words';
import { transferred } from './transfer-encoding';

const MOST_PARTS = 200;
const DEEPEST = 8;

const SHOWN = [
  ['from', 'From'],
  ['to', 'To'],
  ['cc', 'Cc'],
  ['date', 'Date'],
] as const;

interface Found {
  attachments: { name: string; size: number }[];
  parts: number;
  hasWords: boolean;
}

const subjectOf = ({ headers }: MimePart) => headerText(headers.get('subject') ?? '').trim();

/** Gives the words of a part, and finds what is attached to it. */
function* walk({ headers, body }: MimePart, depth: number, found: Found): Generator<void, string> {
  if (depth > DEEPEST || ++found.parts > MOST_PARTS) return '';
  yield;
  const type = headers.get('content-type') ?? 'text/plain';
  const mediaType = type.replace(/;.*$/s, '').trim().toLowerCase();

  if (mediaType.startsWith('multipart/')) {
    const boundary = parameterOf(type, 'boundary');
    const texts: string[] = [];
    for (const part of boundary ? partsBetween(body, boundary) : []) {
      // An empty one is there for form's sake.
      const text = yield* walk(part, depth + 1, found);
      if (text.trim() !== '') texts.push(text);
      if (found.parts > MOST_PARTS) break;
    }
    // Either the same words in several forms, or words that go on after a picture.
    return mediaType === 'multipart/alternative' ? (texts[0] ?? '') : texts.join('\n\n');
  }

  const disposition = headers.get('content-disposition') ?? '';
  const name = parameterOf(disposition, 'filename') ?? parameterOf(type, 'name');
  const isAttached = name !== undefined || /^attachment/i.test(disposition);
  const isText = mediaType === 'text/plain' || mediaType === 'text/html';
  if (!isAttached && !isText && mediaType !== 'message/rfc822') return '';

  const bytes = yield* transferred(body, headers.get('content-transfer-encoding')?.toLowerCase());
  if (isAttached) {
    found.attachments.push({ name: name ?? 'Attachment', size: bytes.length });
    return '';
  }
  if (!isText) {
    const enclosed = splitPart(binaryString(bytes));
    if (!found.hasWords) return yield* walk(enclosed, depth + 1, found);
    // Its words are somebody else's.
    found.attachments.push({ name: subjectOf(enclosed) || 'Message', size: bytes.length });
    return '';
  }
  const text = decodeText(bytes, parameterOf(type, 'charset'));
  const words = mediaType === 'text/html' ? yield* markupText(text) : text;
  found.hasWords ||= words.trim() !== '';
  return words;
}

function* mailPage(bytes: Uint8Array): Generator<void, PageContent> {
  const message = splitPart(binaryString(bytes).replace(/^[\r\n]+/, ''));
  const { headers } = message;
  if (!headers.has('from') && !headers.has('subject')) throw new FileProblem('damaged', 'Not an email.');
  const found: Found = { attachments: [], parts: 0, hasWords: false };
  const words = yield* walk(message, 0, found);

  const page = new Page();
  page.add(heading(1, escapeText(subjectOf(message)) || 'No subject'));
  page.add(
    SHOWN.filter(([name]) => headers.get(name))
      .map(([name, label]) => `**${label}** ${escapeText(headerText(headers.get(name)!))}`)
      .join(HARD_BREAK),
  );
  page.add('---');
  yield* page.gather(addParagraphs(page, words));
  if (found.attachments.length > 0) {
    page.add('---');
    page.add('**Attachments**');
    page.add(
      list(found.attachments.map(({ name, size }) => ({ depth: 0, numbered: false, text: `${escapeText(name)} (${formatSize(size)})` }))),
    );
  }
  return page.content();
}

export const readMail = (bytes: Uint8Array): Promise<PageContent> => readInTime(mailPage(bytes));
