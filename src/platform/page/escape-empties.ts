/** In a browser, Escape takes the words out of a search field before it closes what the field is in. */
export const escapeEmpties = ({ target }: KeyboardEvent): boolean =>
  target instanceof HTMLInputElement && target.matches('[enterkeyhint=search]') && target.value !== '';
