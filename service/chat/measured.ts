/** How many sizes the backend takes at a time. */
const MOST = 32;

export function checkCount(sizes: readonly unknown[]): void {
  if (sizes.length < 1 || sizes.length > MOST) throw new Error(`Between 1 and ${MOST} sizes can be recorded at a time.`);
}
