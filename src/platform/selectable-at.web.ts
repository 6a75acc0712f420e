import type { isSelectableAt as phone } from './selectable-at';

export const isSelectableAt = ((x, y) => {
  const target = document.elementFromPoint(x, y);
  if (target?.closest('input, textarea, [contenteditable]')) return true;
  // Where nothing is said, the element around it decides.
  for (let at = target; at; at = at.parentElement) {
    const { userSelect } = getComputedStyle(at);
    if (userSelect !== 'auto') return userSelect !== 'none';
  }
  return true;
}) satisfies typeof phone;
