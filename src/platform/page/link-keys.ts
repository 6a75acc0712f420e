/** Browsers press links by themselves only when these have an address. Most links of the app run code instead. */
export function pressLink({ key, target }: KeyboardEvent): void {
  if (key !== 'Enter' || !(target instanceof HTMLElement)) return;
  if (target.matches('[role=link]:not([href])')) target.click();
}
