/**
 * The fresh value, made of the old objects wherever these say the same: what is drawn from them then has nothing to do.
 * When nothing has changed it is the old value itself. Entries of a list are told by their id or key, where they have one.
 */
export function keepEqual<T>(old: unknown, fresh: T): T {
  if (Object.is(old, fresh)) return fresh;
  if (typeof old !== 'object' || typeof fresh !== 'object' || old === null || fresh === null) return fresh;
  if (Array.isArray(old) !== Array.isArray(fresh)) return fresh;
  return (Array.isArray(fresh) ? keepList(old as unknown[], fresh) : keepFields(old as Fields, fresh as Fields)) as T;
}

/** `keepEqual` from one value to the next. */
export function createKeeper<T>(first: T): (fresh: T) => T {
  let kept = first;
  return (fresh) => (kept = keepEqual(kept, fresh));
}

type Fields = Record<string, unknown>;

const nameOf = (entry: unknown) => {
  const { id, key } = (entry ?? {}) as { id?: unknown; key?: unknown };
  return id ?? key;
};

function keepList(old: readonly unknown[], fresh: readonly unknown[]): readonly unknown[] {
  const known = new Map(old.map((entry, index) => [nameOf(entry) ?? index, entry]));
  const kept = fresh.map((entry, index) => keepEqual(known.get(nameOf(entry) ?? index), entry));
  if (kept.length === old.length && kept.every((entry, index) => entry === old[index])) return old;
  return kept.some((entry, index) => entry !== fresh[index]) ? kept : fresh;
}

function keepFields(old: Fields, fresh: Fields): Fields {
  const names = Object.keys(fresh);
  const kept = names.map((name) => keepEqual(old[name], fresh[name]));
  const isOld = (name: string, index: number) => kept[index] === old[name] && Object.hasOwn(old, name);
  if (names.length === Object.keys(old).length && names.every(isOld)) return old;
  const isFresh = names.every((name, index) => kept[index] === fresh[name]);
  return isFresh ? fresh : Object.fromEntries(names.map((name, index) => [name, kept[index]]));
}
