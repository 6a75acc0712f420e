/** Has fields tell wherever their caret goes. Phones do that by themselves. */
export const hearCarets = (): void => {};
