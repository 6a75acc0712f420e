/** Closes the sheet on top, a screen of its own, by calling `leave`. Phones then slide it out of sight by themselves. */
export const slideAway = (leave: () => void): void => leave();
