import { chooseFiles } from './page/file-chooser';
import { pictureSize } from './page/picture-size';
import type { PhotoPicker, PickedMedia } from './photo-picker';
import { pictureOpener } from './picture-maker.web';

const ACCEPTED = { images: 'image/*', videos: 'video/*' };

/** How long a browser may take to tell a video's length. */
const PATIENCE_MS = 3000;

/** Browsers tell a picture's size and a video's length only once they have opened it. */
async function mediaOf(file: File): Promise<PickedMedia> {
  const uri = URL.createObjectURL(file);
  const isVideo = file.type.startsWith('video/');
  const seen = isVideo ? await openVideo(uri) : await pictureSize(uri);
  return { uri, name: file.name, size: file.size, type: file.type || null, isVideo, durationMs: null, thumbnail: null, ...seen };
}

const openVideo = (uri: string) =>
  new Promise<Pick<PickedMedia, 'width' | 'height' | 'durationMs'>>((resolve) => {
    const video = document.createElement('video');
    const tell = () => {
      const { videoWidth: width, videoHeight: height, duration } = video;
      resolve({ width, height, durationMs: Number.isFinite(duration) ? duration * 1000 : null });
      video.removeAttribute('src');
    };
    video.preload = 'metadata';
    video.onloadedmetadata = tell;
    video.onerror = tell;
    setTimeout(tell, PATIENCE_MS);
    video.src = uri;
  });

const opened = async (files: File[] | null) => files && Promise.all(files.map(mediaOf));

const base64Of = (file: Blob) =>
  new Promise<string | null>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',', 2)[1] || null);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(file);
  });

/** In pixels. A portrait is never shown larger. */
const PORTRAIT_SIDE = 1600;
const PORTRAIT_QUALITY = 0.8;

/** Cameras take pictures that are too large for a portrait, and a browser's dialog can't make them smaller. */
async function smallerPortrait(uri: string, type: string): Promise<string> {
  const picture = await pictureOpener()(uri, PORTRAIT_SIDE);
  try {
    return await picture.save(type === 'image/png' ? 'png' : 'jpeg', PORTRAIT_QUALITY);
  } finally {
    picture.release();
  }
}

export const photoPicker = {
  // A browser's dialog has no limit but one. Whoever picked more must not lose them without a word.
  pick: async (kinds, most) =>
    opened(await chooseFiles({ accept: kinds.map((kind) => ACCEPTED[kind]).join(), multiple: most > 1 })),
  // The browser or the phone asks by itself.
  askForCamera: async () => true,
  photograph: async () => opened(await chooseFiles({ accept: ACCEPTED.images, capture: true })),
  leftBehind: async () => null,
  // A browser has no way to crop. What shows the picture cuts it to a square.
  async portrait(from) {
    const [file] = (await chooseFiles({ accept: ACCEPTED.images, capture: from === 'camera' })) ?? [];
    if (!file) return null;
    const uri = URL.createObjectURL(file);
    const { width, height } = await pictureSize(uri);
    // The browser's dialog lets one choose what is no picture all the same.
    if (!width) return { uri, type: null, base64: null };
    const isLarge = Math.max(width, height) > PORTRAIT_SIDE;
    const smaller = isLarge ? await smallerPortrait(uri, file.type).catch(() => null) : null;
    if (!smaller) return { uri, type: file.type || null, base64: await base64Of(file) };
    URL.revokeObjectURL(uri);
    const packed = await (await fetch(smaller)).blob();
    return { uri: smaller, type: packed.type, base64: await base64Of(packed) };
  },
} satisfies PhotoPicker;
