/**
 * What the sign-in kit reads, with its own names and types, so that a misspelled name is a type error. Names that the
 * app has no use for may be left out: the kit then takes its own defaults.
 */
export type Wire<T> = T extends readonly (infer Item)[] ? Wire<Item>[] : T extends object ? { [Name in keyof T]?: Wire<T[Name]> | null } : T;
