import { useEffect, useMemo, useRef } from 'react';

import { appState } from '@/platform/app-state';

import { forgetOnSignOut } from './forget-user';
import { jsonOf, readKeptFile, readKeptText, writeKeptFile } from './kept-files';
import { record, text } from './readers';

/** The owner of values that are the same for all users. */
export const EVERYONE = '*';

/** A value is written once it has been quiet for this long: live answers often come in bursts. */
const WRITE_DELAY_MS = 1000;

interface Kept {
  owner: string;
  value: unknown;
}

/** What each key holds; null when its file was missing or damaged. */
const held = new Map<string, Kept | null>();
const pending = new Map<string, ReturnType<typeof setTimeout>>();

/** The last known value of this owner, or undefined. */
export function keptValue(key: string, owner: string): unknown {
  if (!owner) return undefined;
  const kept = heldUnder(key);
  return kept?.owner === owner ? kept.value : undefined;
}

export function keepValue(key: string, owner: string, value: unknown): void {
  const kept = heldUnder(key);
  if (kept?.owner === owner && Object.is(kept.value, value)) return;
  held.set(key, { owner, value });
  clearTimeout(pending.get(key));
  pending.set(key, setTimeout(() => writeKept(key), WRITE_DELAY_MS));
}

// Who closes the app within that moment finds at the next start what they have last seen.
appState.subscribe((state) => {
  if (state !== 'active') [...pending.keys()].forEach(writeKept);
});

/** Forgets what is in memory and drops the writes that wait; the files are deleted with `deleteEveryKeptFile`. */
export function forgetKeptValues(): void {
  for (const timer of pending.values()) clearTimeout(timer);
  pending.clear();
  held.clear();
}

forgetOnSignOut('kept values', forgetKeptValues, 'last');

/**
 * The live value when it is there, and the kept one until then. `check` gets the kept value (undefined when there is
 * none) and gives undefined for what it rejects.
 */
export function useKept<T>(
  key: string,
  owner: string,
  value: T | undefined,
  check: (kept: unknown) => T | undefined,
): T | undefined {
  const isLive = value !== undefined;
  const kept = useMemo(() => (isLive ? undefined : check(keptValue(key, owner))), [isLive, key, owner, check]);

  const last = useRef<{ owner: string; value: T } | null>(null);
  useEffect(() => {
    if (value === undefined || !owner) return;
    // Right after one user has replaced another, the live value is still the former user's answer.
    if (last.current && last.current.owner !== owner && Object.is(last.current.value, value)) return;
    last.current = { owner, value };
    keepValue(key, owner, value);
  }, [key, owner, value]);

  return isLive ? value : kept;
}

function heldUnder(key: string): Kept | null {
  const known = held.get(key);
  if (known !== undefined) return known;
  const kept = keptRecord(readKeptFile(key));
  held.set(key, kept);
  return kept;
}

function keptRecord(file: unknown): Kept | null {
  const fields = record(file);
  const owner = text(fields?.owner);
  return fields && owner && fields.value !== undefined ? { owner, value: fields.value } : null;
}

/** Writes a value without waiting for quiet. The file itself tells what it holds: other tabs of a browser write it, too. */
export function writeKept(key: string): void {
  clearTimeout(pending.get(key));
  pending.delete(key);
  const kept = held.get(key);
  const json = kept && jsonOf(kept);
  if (json && json !== readKeptText(key)) writeKeptFile(key, json);
}
