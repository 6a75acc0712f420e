import type { chosenState as phone, radioState as phoneRadio } from './chosen-state';

export const chosenState = ((isChosen) => ({ 'aria-pressed': isChosen })) satisfies typeof phone;

export const radioState = ((isChosen) => ({ 'aria-checked': isChosen })) satisfies typeof phoneRadio;
