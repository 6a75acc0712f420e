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
  plain?: string;
  html?: string;
}

/** Looks through a message for its first words, and for what is attached to it. */
function* walk({ headers, body }: MimePart, depth: number, found: Found): Generator<void, void> {
  if (depth > DEEPEST || ++found.parts > MOST_PARTS) return;
  yield;
  const type = headers.get('content-type') ?? 'text/plain';
  const mediaType = type.replace(/;.*$/s, '').trim().toLowerCase();

  if (mediaType.startsWith('multipart/')) {
    const boundary = parameterOf(type, 'boundary');
    if (!boundary) return;
    for (const part of partsBetween(body, boundary)) {
      yield* walk(part, depth + 1, found);
      if (found.parts > MOST_PARTS) return;
    }
    return;
  }

  const disposition = headers.get('content-disposition') ?? '';
  const name = parameterOf(disposition, 'filename') ?? parameterOf(type, 'name');
  const isAttached = name !== undefined || /^attachment/i.test(disposition);
  const isText = mediaType === 'text/plain' || mediaType === 'text/html';
  if (!isAttached && !isText && mediaType !== 'message/rfc822') return;

  const bytes = yield* transferred(body, headers.get('content-transfer-encoding')?.toLowerCase());
  if (isAttached) found.attachments.push({ name: name ?? 'Attachment', size: bytes.length });
  else if (!isText) yield* walk(splitPart(binaryString(bytes)), depth + 1, found);
  else {
    const text = decodeText(bytes, parameterOf(type, 'charset'));
    // An empty one is there for form's sake.
    if (text.trim() === '') return;
    if (mediaType === 'text/plain') found.plain ??= text;
    else found.html ??= text;
  }
}

function* mailPage(bytes: Uint8Array): Generator<void, PageContent> {
  const message = splitPart(binaryString(bytes).replace(/^[\r\n]+/, ''));
  const { headers } = message;
  if (!headers.has('from') && !headers.has('subject')) throw new FileProblem('damaged', 'Not an email.');
  const found: Found = { attachments: [], parts: 0 };
  yield* walk(message, 0, found);

  const page = new Page();
  page.add(heading(1, escapeText(headerText(headers.get('subject') ?? '').trim()) || 'No subject'));
  page.add(
    SHOWN.filter(([name]) => headers.get(name))
      .map(([name, label]) => `**${label}** ${escapeText(headerText(headers.get(name)!))}`)
      .join(HARD_BREAK),
  );
  page.add('---');
  yield* page.gather(addParagraphs(page, found.plain ?? (found.html === undefined ? '' : yield* markupText(found.html))));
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
