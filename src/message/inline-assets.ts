import { decodeTextFile, toBase64 } from '@/foundation/codecs';
import { mediaTypeOf } from '@/foundation/file-kinds/media-types';

import type { HtmlAsset } from './html-assets';

/** Most characters that are written into a page. */
const BUDGET = 2_097_152;
const MOST_ASSETS = 8;

/** How a kind of file is referred to in a page, and what takes the reference's place. */
interface Inlining {
  pattern: RegExp;
  read(bytes: Uint8Array): string;
  write(content: string, reference: string): string;
}

/**
 * Writes a page's files into it, so that a web view can show it alone. A file that can't be had or finds no room leaves
 * its reference as it was.
 */
export async function inlineAssets(html: string, assets: readonly HtmlAsset[], signal: AbortSignal): Promise<string> {
  let page = html;
  let room = BUDGET;
  for (const asset of assets.slice(0, MOST_ASSETS)) {
    if (!asset.size || asset.size > room || signal.aborted) continue;
    const { pattern, read, write } = inliningOf(asset.relative);
    if (page.search(pattern) < 0) continue;
    const bytes = await download(asset, signal);
    if (!bytes) continue;
    const content = read(bytes);
    page = page.replace(pattern, (found) => {
      const replacement = write(content, found);
      if (replacement.length > room) return found;
      room -= replacement.length;
      return replacement;
    });
  }
  return page;
}

function inliningOf(relative: string): Inlining {
  const path = relative.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  const reference = `["'](?:\\./)?${path}(?:[?#][^"']*)?["']`;
  const extension = relative.slice(relative.lastIndexOf('.') + 1).toLowerCase();
  switch (extension) {
    case 'css':
      return {
        pattern: new RegExp(`<link\\b[^>]*\\shref\\s*=\\s*${reference}[^>]*>`, 'gi'),
        read: (bytes) => insideElement(decodeTextFile(bytes), 'style'),
        write: (content, tag) => `<style${(tag.match(WHEN_IT_APPLIES) ?? []).join('')}>${content}</style>`,
      };
    case 'js':
      return {
        pattern: new RegExp(`<script\\b[^>]*\\ssrc\\s*=\\s*${reference}[^>]*>\\s*</script>`, 'gi'),
        read: (bytes) => insideElement(decodeTextFile(bytes), 'script'),
        write(content, tag) {
          if (IS_MODULE.test(tag)) return `<script type="module">${content}</script>`;
          if (!WAITS.test(tag)) return `<script>${content}</script>`;
          // Only a script that has an address waits until the page is there.
          return `<script defer src="data:text/javascript;charset=utf-8,${encodeURIComponent(content)}"></script>`;
        },
      };
    default:
      return {
        pattern: new RegExp(`(?<=src\\s*=\\s*)${reference}`, 'gi'),
        read: toBase64,
        write: (content) => `"data:${mediaTypeOf(extension)};base64,${content}"`,
      };
  }
}

/** As a plain script a module would fail at its first import. */
const IS_MODULE = /^<script\b[^>]*\stype\s*=\s*(["']?)module\1[\s>]/i;
const WAITS = /^<script\b[^>]*\s(?:defer|async)(?=[\s=>/])/i;

/** Styles for print, which some pages turn into styles for all once they are there. */
const WHEN_IT_APPLIES = /\s(?:media|onload)\s*=\s*(?:"[^"]*"|'[^']*'|[^\s>"']+)/gi;

/** The element's own end tag inside the text would end it there. The backslash changes nothing in a string. */
const insideElement = (text: string, tag: string) => text.replace(new RegExp(`</(?=${tag})`, 'gi'), '<\\/');

async function download({ url, size }: HtmlAsset, signal: AbortSignal): Promise<Uint8Array | null> {
  try {
    const response = await fetch(url, { signal, credentials: 'omit' });
    if (!response.ok) return null;
    const bytes = new Uint8Array(await response.arrayBuffer());
    return bytes.length === size ? bytes : null;
  } catch {
    return null;
  }
}
