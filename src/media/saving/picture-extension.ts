/** How much of a file tells what kind of picture it is. */
export const PICTURE_HEAD_BYTES = 16;

const HEIF = ['heic', 'heix', 'hevc', 'hevx', 'mif1', 'msf1'];
const AVIF = ['avif', 'avis'];
const DRAWING = /^(\xef\xbb\xbf)?\s*<(svg|\?xml|!doctype svg)/i;

/** The extension for a picture that begins with these bytes, whatever its address says. Undefined for anything else. */
export function pictureExtension(bytes: Uint8Array): string | undefined {
  const head = String.fromCharCode(...bytes.subarray(0, PICTURE_HEAD_BYTES));
  if (head.startsWith('\xff\xd8\xff')) return 'jpg';
  if (head.startsWith('\x89PNG\r\n\x1a\n')) return 'png';
  if (head.startsWith('GIF8')) return 'gif';
  if (head.startsWith('RIFF') && head.startsWith('WEBP', 8)) return 'webp';
  if (head.startsWith('II*\0') || head.startsWith('MM\0*')) return 'tiff';
  if (DRAWING.test(head)) return 'svg';
  if (!head.startsWith('ftyp', 4)) return undefined;
  const brand = head.slice(8, 12);
  if (HEIF.includes(brand)) return 'heic';
  return AVIF.includes(brand) ? 'avif' : undefined;
}
