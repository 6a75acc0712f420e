/*
 * Describes a picture or background being painted. Being stopped by request and failing are kept
 * apart throughout, and a finished attempt without a picture turns from a card into a step.
 */
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';

import { counted } from '@/foundation/counted';
import { text } from '@/foundation/readers';

import { imageLimitBlock } from '../limit-sentinel';
import { strings } from '../readers/step-items';
import { wallpaperImageOf } from '../readers/look';
import { marked } from '../readers/tolerant';
import { outcome } from './outcome';
import { hasFailed, hasWorked, stepKind, type PhaseAddress, type Raw } from './step-kind';

/** A picture that the assistant paints. */
export const image = stepKind({
  // The address is kept only while the record is pending, so a finished picture does not point
  // back at its phase.
  read: (raw: Raw, address: PhaseAddress) => ({
    prompt: text(raw.prompt),
    images: strings(raw.images),
    stopped: marked(raw.stopped),
    wallpaper: marked(raw.wallpaper),
    wallpaperImage: wallpaperImageOf(raw.wallpaperImage),
    address: raw.pending === true ? address : undefined,
    ...outcome(raw),
  }),
  glyph: { sf: 'photo.fill', fallback: IconPhotoFilled },
  doing: ({ wallpaper }) => (wallpaper ? 'Painting a background' : 'Painting an image'),
  done(step) {
    // Comes before the failure check, so a stopped step that also carries an error still reads as
    // stopped.
    if (step.stopped) return 'Stopped painting';
    if (hasFailed(step)) return "Couldn't paint that";
    return step.wallpaper ? 'Painted a background' : 'Painted an image';
  },
  all(steps) {
    // A stopped step may have no failure recorded, so it has to be left out separately.
    const painted = steps.filter((step) => hasWorked(step) && !step.stopped).length;
    if (painted > 0) return `Painted ${counted(painted, 'image')}`;
    // Reached when nothing was painted; a single failure among stopped steps is enough for the
    // failure words.
    return steps.every(({ stopped }) => stopped) ? 'Stopped painting' : "Couldn't paint that";
  },
  // While pending, with images, or when imageLimitBlock finds something for it, the picture keeps
  // its own card.
  isStep: (step) => !step.pending && !step.images?.length && !imageLimitBlock(step),
  isAnswer: true,
  enters: { makesRoom: true, showsItself: true },
});
