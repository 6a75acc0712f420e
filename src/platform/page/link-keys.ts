/** Browsers press links by themselves only when these have an address. Most links of the app run code instead. */
export function pressLink({ key, repeat, target }: KeyboardEvent): void {
  if (key !== 'Enter' || repeat || !(target instanceof HTMLElement)) return;
  if (target.matches('[role=link]:not([href])')) target.click();
}
