import { scrollEdgeEffectStyle } from '../modifiers';

/** Asks for content that fades out under the bar. */
export const SOFT_SCROLL_EDGE = scrollEdgeEffectStyle('soft', ['top']);
