import { mediaTypeOf } from '@/foundation/file-kinds/media-types';
import { extensionOf } from '@/foundation/file-kinds/paths';
import { addressOf } from '@/foundation/web-address';

import { matchEmbed } from './embeds';
import type { LinkedMedia } from './linked-media';

const VIDEO = new Set(['mp4', 'webm', 'mov', 'm4v', 'ogv']);
const AUDIO = new Set(['mp3', 'm4a', 'aac', 'wav', 'flac']);

/** Files that open in their own app. */
const DOCUMENTS = new Set(
  'pdf doc docx odt rtf epub xls xlsx ods csv tsv ppt pptx odp zip rar 7z tar gz tgz ogg'.split(' '),
);

/** What a link that stands alone on its line can be shown as. Null leaves it a link. */
export function classifyLink(url: string, label?: string): LinkedMedia | null {
  const address = addressOf(url);
  if (!address || !/^https?:$/.test(address.protocol)) return null;
  const title = titleOf(label, url);
  const common = title === undefined ? { url } : { url, title };

  const embed = matchEmbed(address);
  if (embed) return { ...common, kind: 'embed', ...embed };
  const gif = giphySource(address);
  if (gif) return { ...common, kind: 'gif', source: gif };

  const name = fileNameOf(address);
  const extension = extensionOf(name);
  if (extension === 'gif') return { ...common, kind: 'gif', source: url };
  if (extension === 'gifv') {
    const video = new URL(address);
    video.pathname = address.pathname.replace(/\.gifv$/i, '.mp4');
    return { ...common, kind: 'video', source: video.href, loops: true };
  }
  if (VIDEO.has(extension)) return { ...common, kind: 'video', source: url, loops: false };
  const host = siteOf(address);
  if (AUDIO.has(extension)) return { ...common, kind: 'audio', source: url, name, host };
  const type = DOCUMENTS.has(extension) && mediaTypeOf(extension);
  return type ? { ...common, kind: 'file', name, type, host } : null;
}

/** A link's text, unless that is only the address again. */
function titleOf(label: string | undefined, url: string): string | undefined {
  const title = label?.replace(/\s+/g, ' ').trim();
  return !title || title === url || /^https?:\/\//i.test(title) ? undefined : title;
}

/** The picture itself that a page of the GIF site shows. */
function giphySource({ hostname, pathname }: URL): string | null {
  if (hostname.toLowerCase().replace(/^www\./, '') !== 'giphy.com') return null;
  const [kind = '', slug = ''] = pathname.split('/').filter(Boolean);
  const id = slug.split('-').at(-1) ?? '';
  if (!['gifs', 'embed', 'stickers'].includes(kind) || !/^[a-z\d]{8,}$/i.test(id)) return null;
  return `https://i.giphy.com/${id}.gif`;
}

/** The last part of an address's path, as a person reads it. */
export function fileNameOf({ pathname }: URL): string {
  const segment = pathname.split('/').findLast(Boolean) ?? '';
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

export const siteOf = ({ hostname }: URL) => hostname.replace(/^www\./, '');
