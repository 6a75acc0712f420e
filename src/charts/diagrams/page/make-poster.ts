import type { Drawing } from '../drawing';

/** Of a canvas in a phone's browser. */
const MOST_PIXELS = 8_000_000;
const LONGEST_SIDE = 4096;

/** A picture of a drawing: a PNG in base64. */
export async function makePoster({ svg, width, height }: Drawing): Promise<string> {
  const scale = Math.min(
    Math.max(devicePixelRatio, 1),
    Math.sqrt(MOST_PIXELS / (width * height)),
    LONGEST_SIDE / Math.max(width, height),
  );
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width * scale));
  canvas.height = Math.max(1, Math.round(height * scale));

  // In its natural size a browser would enlarge the pixels of it.
  const enlarged = new DOMParser().parseFromString(svg, 'image/svg+xml').documentElement;
  enlarged.setAttribute('width', String(canvas.width));
  enlarged.setAttribute('height', String(canvas.height));
  enlarged.setAttribute('preserveAspectRatio', 'none');
  const picture = new Image();
  picture.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(enlarged))}`;
  await picture.decode();

  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/png').replace(/^[^,]*,/, '');
}
