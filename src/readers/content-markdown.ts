/*
 * Turns what a reader found into Markdown and tells whether something is missing from it. The view
 * decides the way: pages get their pictures written in as data addresses, sheets and archives
 * become blocks, and other views are refused. The assistant's words take the same path.
 */
import { toBase64 } from '@/foundation/codecs';
import { FileProblem } from '@/foundation/file-kinds/limits';

import { archiveMarkdown, sheetsMarkdown } from './block-markdown';
import type { PageContent } from './contents';
import type { FileContent } from './formats';
import { placePictures } from './page';

const MOST_PICTURES = 12;
const MOST_PICTURE_BYTES = 1_572_864;
/** Under the header row. */
const MOST_ROWS = 100;

export interface Words {
  markdown: string;
  /** Only the start is there. */
  clipped: boolean;
}

/** What a reader found, as Markdown. */
export function contentMarkdown(content: FileContent | undefined): Words {
  switch (content?.view) {
    case 'page':
      return pageMarkdown(content);
    case 'sheets': {
      const { markdown, clipped } = sheetsMarkdown(content.sheets, MOST_ROWS);
      return { markdown, clipped: clipped || content.clipped === true };
    }
    case 'archive':
      return { markdown: archiveMarkdown(content.members), clipped: content.total > content.members.length };
    default:
      throw new FileProblem('unsupported');
  }
}

/** What a reader found, for the assistant, who gets no pictures with it. */
export function contentWords(content: FileContent | undefined) {
  // Pictures are taken out first, so none is encoded and their absence doesn't count as clipped.
  const { markdown, clipped } = contentMarkdown(content?.view === 'page' ? { ...content, pictures: [] } : content);
  return { text: markdown, clipped };
}

function pageMarkdown({ markdown, pictures, clipped }: PageContent): Words {
  // A picture that is too large leaves undefined in its place, so that the later ones keep the
  // index that their placeholders ask for.
  const addresses = pictures.slice(0, MOST_PICTURES).map(({ type, bytes }) =>
    bytes.length <= MOST_PICTURE_BYTES ? `data:${type};base64,${toBase64(bytes)}` : undefined,
  );
  return {
    markdown: placePictures(markdown, (index) => addresses[index]),
    clipped: clipped || addresses.includes(undefined) || pictures.length > addresses.length,
  };
}
