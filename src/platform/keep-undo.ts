/** Lets the browser undo what was typed in a field word by word, also after the app has changed it. Phones do so by themselves. */
export function keepUndo(_field: unknown): void {}

/** The message in the field has gone: with the next text that it gets the steps to undo begin anew. */
export function endUndo(_field: unknown): void {}
