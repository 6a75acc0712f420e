import { chooseFiles } from './file-chooser.web';
import type { PhotoPicker, PickedMedia } from './photo-picker';
import { pictureSize } from './picture-size.web';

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

const base64Of = (file: File) =>
  new Promise<string | null>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',', 2)[1] || null);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(file);
  });

export const photoPicker = {
  // A browser's dialog has no limit but one. Whoever picked more must not lose them without a word.
  pick: async (kinds, most) =>
    opened(await chooseFiles({ accept: kinds.map((kind) => ACCEPTED[kind]).join(), multiple: most > 1 })),
  // The browser or the phone asks by itself.
  askForCamera: async () => true,
  photograph: async () => opened(await chooseFiles({ accept: ACCEPTED.images, capture: true })),
  // A browser has no way to crop. What shows the picture cuts it to a square.
  async portrait(from) {
    const [file] = (await chooseFiles({ accept: ACCEPTED.images, capture: from === 'camera' })) ?? [];
    if (!file) return null;
    const uri = URL.createObjectURL(file);
    // The browser's dialog lets one choose what is no picture all the same.
    const isPicture = (await pictureSize(uri)).width > 0;
    return { uri, type: file.type || null, base64: isPicture ? await base64Of(file) : null };
  },
} satisfies PhotoPicker;
