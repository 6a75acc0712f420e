import { forgetOnSignOut } from '@/foundation/forget-user';
import type { Size } from '@/message/measured-sizes';

/** The natural sizes of pictures loaded in this run, so that their frames keep their shape when they load again. */
const MOST = 400;
/** Of all addresses together: that of a picture inside a document is the picture itself. */
const MOST_CHARACTERS = 4_000_000;

/** By address, the one written longest ago first. */
const sizes = new Map<string, Size>();
let characters = 0;

function forget(url: string) {
  if (sizes.delete(url)) characters -= url.length;
}

forgetOnSignOut('sizes of pictures', () => [...sizes.keys()].forEach(forget));

export function rememberPicture(url: string, width: number, height: number) {
  if (!(width > 0 && height > 0)) return;
  forget(url);
  sizes.set(url, { width, height });
  characters += url.length;
  for (const oldest of sizes.keys()) {
    if (sizes.size <= MOST && characters <= MOST_CHARACTERS) return;
    forget(oldest);
  }
}

export const rememberedPicture = (url: string) => sizes.get(url);

/** Width by height. */
export function rememberedRatio(url: string): number | undefined {
  const size = sizes.get(url);
  return size && size.width / size.height;
}
