/*
 * Types what a client sends and builds two things that go back to it: answers to calls and version
 * stamps. Inside the service a timestamp is a bigint; it crosses the wire as base64 text, because
 * JSON has no bigint.
 */
import type { JSONValue } from 'convex/values';

import type { Outcome } from './backend';

// The parts of the `convex` client's sync protocol that the service reads and writes.

export type Call = { requestId: number; udfPath: string; args: JSONValue[] };

export type ClientMessage =
  | { type: 'Connect'; sessionId: string; maxObservedTimestamp?: string }
  | { type: 'Authenticate'; tokenType: 'User' | 'Admin' | 'None'; value?: string; baseVersion: number }
  | {
      type: 'ModifyQuerySet';
      newVersion: number;
      modifications: ({ type: 'Add'; queryId: number; udfPath: string; args: JSONValue[]; journal?: string | null } | { type: 'Remove'; queryId: number })[];
    }
  | ({ type: 'Mutation' } & Call)
  | ({ type: 'Action' } & Call)
  | { type: 'Event' };

export function answerTo(kind: 'Mutation' | 'Action', { requestId }: Call, outcome: Outcome): object {
  const answer = outcome.success ? { success: true, result: outcome.value } : { success: false, result: outcome.message, errorData: outcome.data };
  return { type: `${kind}Response`, requestId, ...answer, logLines: [] };
}

export function encodeTimestamp(timestamp: bigint): string {
  const bytes = Buffer.alloc(8);
  // Eight bytes, little-endian, as `decodeTimestamp` reads them: 1n becomes `AQAAAAAAAAA=`. A
  // negative value, or one of 2^64 and above, throws.
  bytes.writeBigUInt64LE(timestamp);
  return bytes.toString('base64');
}

/**
 * Throws when the text decodes to fewer than eight bytes.
 */
export const decodeTimestamp = (text: string) => Buffer.from(text, 'base64').readBigUInt64LE();

export const encodeVersion = (version: { querySet: number; identity: number; ts: bigint }) => ({ ...version, ts: encodeTimestamp(version.ts) });
