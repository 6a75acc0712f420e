/** Whether a word is being composed in a field, such as a Japanese one. Phones keep that to their keyboards. */
export const composing = {
  get: (): boolean => false,
  subscribe: (changed: () => void): (() => void) => {
    void changed;
    return () => {};
  },
};
