import type { openLinksByKey as phone } from './link-keys';

/** Browsers press links by themselves only when these have an address. Most links of the app run code instead. */
export const openLinksByKey = (() => {
  const onKeyDown = ({ key, repeat, target }: KeyboardEvent) => {
    if (key !== 'Enter' || repeat || !(target instanceof HTMLElement)) return;
    if (target.matches('[role=link]:not([href])')) target.click();
  };
  // Pressed views keep their keys from the page.
  window.addEventListener('keydown', onKeyDown, true);
}) satisfies typeof phone;
