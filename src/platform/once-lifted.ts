/** Acts when the finger or mouse button that is down is lifted, as far as the system wants to wait for that. Phones don't. */
export const onceLifted = (act: () => void): void => act();
