/** Says whether a button stands for what is chosen. Phones and browsers have different words for it. */
export const chosenState = (isChosen: boolean | undefined) => ({
  'aria-selected': isChosen,
  'aria-pressed': isChosen,
});
