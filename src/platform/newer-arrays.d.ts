/* eslint-disable @typescript-eslint/no-empty-object-type -- interfaces take on others only so */
/** What arrays can do on phones beyond the `lib` of tsconfig.json. Their engine has no `toSorted`, and none of the copying ones for typed arrays. */
interface NewerArray<T> {
  findLast<Found extends T>(isIt: (item: T, index: number, all: readonly T[]) => item is Found): Found | undefined;
  findLast(isIt: (item: T, index: number, all: readonly T[]) => unknown): T | undefined;
  findLastIndex(isIt: (item: T, index: number, all: readonly T[]) => unknown): number;
  toReversed(): T[];
  toSpliced(start: number, gone?: number, ...come: T[]): T[];
  with(index: number, item: T): T[];
}
interface ReadonlyArray<T> extends NewerArray<T> {}
interface Array<T> extends NewerArray<T> {}
