/**
 * Whether an image view blurs the picture itself: in the picture's pixels, and right up to its edges. A browser blurs
 * what it has drawn: in points, and fading out towards the edges.
 */
export const BLURS_PICTURE: boolean = true;
