/** The side of an attachment's tile, and the height of a file's chip. */
export const TILE = 56;
export const TILE_RADIUS = 14;
