/**
 * What people set in the blocks of replies waits a moment before it is saved. A message must not overtake it, so every call
 * that tells a thread something has it saved first: the client makes its calls in their order. The blocks say here how.
 */
let save = () => {};

export const setValueSaver = (next: () => void) => void (save = next);

export const hurryValues = () => save();
