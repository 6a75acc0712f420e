/** Listeners that each follow one of many things, named by its key. */
export function createFollowers() {
  const followers = new Map<string, Set<() => void>>();
  return {
    has: (key: string) => followers.has(key),
    follow(key: string, listener: () => void): () => void {
      const all = followers.get(key) ?? new Set();
      followers.set(key, all.add(listener));
      return () => {
        all.delete(listener);
        if (all.size === 0 && followers.get(key) === all) followers.delete(key);
      };
    },
    tell(key: string): void {
      for (const listener of [...(followers.get(key) ?? [])]) listener();
    },
  };
}
