import { BlurLayers, type EdgeBlurProps } from './blur-layers';
import type { EdgeBlur as phone } from './edge-blur';

/** Up to here a blur can't be seen in a browser, but would be worked out anew in each frame. */
const UNSEEN = 5;

export const EdgeBlur = ((props: EdgeBlurProps) =>
  props.intensities?.some((intensity) => intensity > UNSEEN) ? <BlurLayers {...props} /> : <></>) satisfies typeof phone;
