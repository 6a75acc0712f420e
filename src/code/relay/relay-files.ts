import { decodeText as decodeBytes, fromBase64 } from '@/foundation/codecs';
import { record } from '@/foundation/readers';

import { filesAddressOf } from './fetch-project';
import type { Ticket } from './ticket';

/** The most links that one request may hold. */
export const MAX_LINKS = 12;

const GIVE_UP_MS = 150_000;

const REASONS = ['ticket', 'offline', 'outdated', 'busy', 'unavailable', 'bad'] as const;

interface RelayFile {
  /** The media type. */
  type: string;
  /** In base64. */
  data: string;
}

type RelayFiles =
  /** A file or nothing for each link, and the places of those that the computer delivers later. */
  | { ok: true; files: (RelayFile | undefined)[]; later: number[] }
  | { ok: false; reason: (typeof REASONS)[number] | 'network' };

export const isPictureType = (type: string) => type.startsWith('image/');
export const isPage = (type: string) => type === 'text/html';

/** What a file says, if it is text. */
export function decodeText(data: string): string | undefined {
  try {
    return decodeBytes(fromBase64(data));
  } catch {
    return undefined;
  }
}

/**
 * Asks the computer for what lies behind some links. Never fails; what it may not send is told by `accepts`. To be called
 * by what will show the pages and pictures that a reply links to on the person's computer.
 */
export async function fetchRelayFiles(
  { url, ticket }: Ticket,
  links: readonly string[],
  accepts: (type: string) => boolean,
): Promise<RelayFiles> {
  const address = filesAddressOf(url);
  if (!address) return { ok: false, reason: 'bad' };
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), GIVE_UP_MS);
  try {
    const answer = await fetch(address, {
      method: 'POST',
      signal: controller.signal,
      headers: { 'content-type': 'text/plain' },
      body: JSON.stringify({ ticket, links }),
    });
    const body = record(await answer.json().catch(() => null));
    if (body?.ok === true && Array.isArray(body.files)) return filesIn(body.files.map(record), links.length, accepts);
    const reason = REASONS.find((known) => known === body?.reason);
    return { ok: false, reason: reason ?? (answer.status === 404 ? 'outdated' : 'unavailable') };
  } catch {
    return { ok: false, reason: 'network' };
  } finally {
    clearTimeout(timer);
  }
}

function filesIn(entries: (Record<string, unknown> | null)[], count: number, accepts: (type: string) => boolean): RelayFiles {
  const files = Array.from({ length: count }, (_, index) => {
    const { type, data } = entries[index] ?? {};
    return typeof type === 'string' && typeof data === 'string' && accepts(type) ? { type, data } : undefined;
  });
  const later = files.flatMap((_, index) => (entries[index]?.later === true ? index : []));
  return { ok: true, files, later };
}
