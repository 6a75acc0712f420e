import { BUTTONS, FIELDS } from './page/controls';
import type { isPressWithin as phone } from './press-within';

const PRESSED = `${FIELDS}, ${BUTTONS}, [role=slider]`;

export const isPressWithin = (({ target, currentTarget }) => {
  const [pressed, box] = [target, currentTarget] as unknown as Element[];
  const control = pressed?.closest(PRESSED);
  return Boolean(control && control !== box && box?.contains(control));
}) satisfies typeof phone;
