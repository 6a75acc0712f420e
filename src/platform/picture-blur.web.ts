import type { BLURS_PICTURE as phone } from './picture-blur';

export const BLURS_PICTURE = false satisfies typeof phone;
