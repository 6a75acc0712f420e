import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { mediaTypeOf } from '@/foundation/file-kinds/media-types';
import { extensionOf } from '@/foundation/file-kinds/paths';

import type { PageContent, PagePicture } from './contents';
import { escapeSigns } from './inline-markdown';
import { asFarAsTimeAllows } from './read-in-time';

const PICTURES: ReadonlySet<string> = new Set(['png', 'jpg', 'jpeg', 'gif', 'webp', 'bmp', 'svg']);

/** The media type of a picture that the app can draw. */
export function pictureType(name: string): string | undefined {
  const extension = extensionOf(name);
  return PICTURES.has(extension) ? mediaTypeOf(extension) : undefined;
}

const SCHEME = 'korvu-picture:';

/** Stands for a picture until its bytes are made into an address. */
export const pictureAddress = (index: number) => `${SCHEME}${index}`;

export const isPictureAddress = (address: string) => address.startsWith(SCHEME);

const PLACEHOLDER = new RegExp(`(!\\[(?:\\\\.|[^\\]\\\\])*\\])\\(${SCHEME}(\\d+)\\)`, 'g');

/** Puts addresses in the places of the pictures. Without one, the picture goes. */
export const placePictures = (markdown: string, resolve: (index: number) => string | undefined) =>
  markdown.replace(PLACEHOLDER, (_, alt: string, index: string) => {
    const address = resolve(Number(index));
    return address ? `${alt}(${address})` : '';
  });

/** Gathers what a reader finds, up to what a preview holds. */
export class Page {
  length = 0;
  clipped = false;
  /** What was found may not be all, as there was no time to read on. */
  private isCut = false;
  readonly blocks: string[] = [];
  readonly pictures: PagePicture[] = [];

  add(block: string) {
    const text = block.trimEnd();
    if (text === '' || this.clipped) return;
    if (this.length + text.length > LIMITS.pageText) {
      this.clipped = true;
      return;
    }
    this.blocks.push(text);
    this.length += text.length;
  }

  /** One by one, for `gather`. */
  *addAll(blocks: Iterable<string>): Generator<void, void> {
    for (const block of blocks) {
      this.add(block);
      if (this.clipped) return;
      yield;
    }
  }

  /** Does work that adds to the page, until time is up. */
  *gather(work: Generator<void, unknown>): Generator<void, void> {
    if (!(yield* asFarAsTimeAllows(work))) this.isCut = true;
  }

  /** Ask before a picture is unpacked. */
  takesPicture(name: string): boolean {
    return pictureType(name) !== undefined && this.pictures.length < LIMITS.pictures;
  }

  /** The Markdown for a picture's place; empty when the page can't take it. */
  picture(bytes: Uint8Array | undefined, name: string, alt = ''): string {
    const type = pictureType(name);
    if (!type || !bytes?.length || bytes.length > LIMITS.pictureBytes || !this.takesPicture(name)) return '';
    this.pictures.push({ type, bytes });
    return `![${escapeSigns(alt.replace(/\s+/g, ' ').trim())}](${pictureAddress(this.pictures.length - 1)})`;
  }

  get markdown() {
    return this.blocks.join('\n\n');
  }

  content(): PageContent {
    const clipped = this.clipped || this.isCut;
    // Not even the first block had room.
    if (this.blocks.length === 0) throw new FileProblem(clipped ? 'too-large' : 'empty');
    return { view: 'page', markdown: this.markdown, pictures: this.pictures, clipped };
  }
}
