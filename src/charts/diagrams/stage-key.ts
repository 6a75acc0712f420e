import { fnvHash } from '@/foundation/fnv-hash';

/** A short name for a diagram, from its text. The backend stores sizes under it, so it must stay as it is. */
export const stageKey = (source: string) => `d${fnvHash(source).toString(36)}${source.length.toString(36)}`;
