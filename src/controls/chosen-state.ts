/** Says whether a button stands for what is chosen. Phones and browsers have different words for it. */
export const chosenState = (isChosen: boolean | undefined): object => ({ 'aria-selected': isChosen });

/** The same of one among several that exclude each other. */
export const radioState = (isChosen: boolean): object => ({ 'aria-selected': isChosen, 'aria-checked': isChosen });
