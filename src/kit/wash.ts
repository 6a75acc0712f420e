import { withAlpha } from '@/foundation/theme/palettes';

/** A ground that shows on pages and on cards alike, in the dark too, where the palette's greys meet. */
export const washOf = (foreground: string) => withAlpha(foreground, 0.1);
