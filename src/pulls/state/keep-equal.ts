/**
 * What was read anew, made of the old objects wherever these say the same: what is drawn from them then stays as it is.
 * Entries of a list that have an id are told by it.
 */
export function keepEqual<T>(old: unknown, fresh: T): T {
  if (Object.is(old, fresh)) return fresh;
  if (typeof old !== 'object' || typeof fresh !== 'object' || old === null || fresh === null) return fresh;
  if (Array.isArray(old) !== Array.isArray(fresh)) return fresh;
  return (Array.isArray(fresh) ? keepList(old as unknown[], fresh) : keepFields(old as Fields, fresh as Fields)) as T;
}

type Fields = Record<string, unknown>;

const idOf = (entry: unknown) => (entry as { id?: unknown } | null)?.id;

function keepList(old: readonly unknown[], fresh: readonly unknown[]): readonly unknown[] {
  const known = new Map(old.map((entry, index) => [idOf(entry) ?? index, entry]));
  const kept = fresh.map((entry, index) => keepEqual(known.get(idOf(entry) ?? index), entry));
  return kept.length === old.length && kept.every((entry, index) => entry === old[index]) ? old : kept;
}

function keepFields(old: Fields, fresh: Fields): Fields {
  const names = Object.keys(fresh);
  const kept = Object.fromEntries(names.map((name) => [name, keepEqual(old[name], fresh[name])]));
  const isSame = names.length === Object.keys(old).length && names.every((name) => name in old && kept[name] === old[name]);
  return isSame ? old : kept;
}
