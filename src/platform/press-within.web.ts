import type { isPressWithin as phone } from './press-within';

const CONTROLS = 'button, a, input, textarea, [role=button], [role=link], [role=slider], [role=radio], [role=checkbox], [role=switch]';

export const isPressWithin = (({ target, currentTarget }) => {
  const [pressed, box] = [target, currentTarget] as unknown as Element[];
  const control = pressed?.closest(CONTROLS);
  return Boolean(control && control !== box && box?.contains(control));
}) satisfies typeof phone;
