/** The outline of a ring's slice between two parts of a turn, clockwise from the top. Without an inner radius it is a wedge. */
export function slicePath(cx: number, cy: number, outer: number, inner: number, start: number, end: number): string {
  const point = (turn: number, radius: number) => {
    const angle = turn * 2 * Math.PI - Math.PI / 2;
    return [cx + radius * Math.cos(angle), cy + radius * Math.sin(angle)];
  };
  const isLarge = end - start > 0.5 ? 1 : 0;
  return [
    ...['M', ...point(start, outer)],
    ...['A', outer, outer, 0, isLarge, 1, ...point(end, outer)],
    ...['L', ...point(end, inner)],
    ...['A', inner, inner, 0, isLarge, 0, ...point(start, inner)],
    'Z',
  ].join(' ');
}
