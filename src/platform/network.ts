/** What the system says of the network. A phone's app hears of it only through its own connections. */
export const network = {
  isGone: (): boolean => false,
  /** Calls `changed` when that is another answer, until the returned function is called. */
  follow: (changed: () => void): (() => void) => {
    void changed;
    return () => {};
  },
};
