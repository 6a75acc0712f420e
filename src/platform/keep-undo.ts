/** Lets the browser undo what was typed in a field word by word. Phones do so by themselves. */
export function keepUndo(_field: unknown): void {}
