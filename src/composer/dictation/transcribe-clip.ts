import type { ConvexReactClient } from 'convex/react';
import { ConvexError } from 'convex/values';

import { uploadFile, UploadError } from '@/attachments/upload-file';
import { api } from '@/foundation/backend/api';
import { isSignedOutError } from '@/foundation/backend/errors';
import { connectionOf, upToDate } from '@/foundation/backend/line';
import { Aborted, waitFor } from '@/foundation/calling-off';
import { LockedThreadError, plainMutation } from '@/thread-data/plain-calls';

import { ENDED_BY_LOCK, VoiceError } from './voice-error';

const UNREACHABLE = 'Couldn’t reach voice input. Check your connection and try again.';

const unreachable = () => new VoiceError(UNREACHABLE);
const tooLong = () => new VoiceError('Transcribing took too long. Try a shorter recording?');

/** How long each step may take, in milliseconds. */
const ADDRESS = { ms: 15_000, error: unreachable };
const UPLOAD = { ms: 120_000, error: unreachable };
const WORDS = { ms: 90_000, error: tooLong };

const MOST_TRIES = 5;

interface Options {
  convex: ConvexReactClient;
  /** Where it was said. */
  threadId: string | null;
  /** The sound file. */
  uri: string;
  signal: AbortSignal;
}

/**
 * Gives the words of a recording. Fails with `Aborted` when it is called off, else with a `VoiceError`. What was said
 * can't be said again word for word, so a connection that is gone or breaks is waited for, and the clip sent once more.
 */
export async function transcribeClip({ convex, signal, ...clip }: Options): Promise<string> {
  for (let tries = 1; ; tries += 1) {
    try {
      await waitFor(upToDate(convex), signal);
      const text = (await exchange({ convex, signal, ...clip })).trim();
      if (text) return text;
      throw new VoiceError('Didn’t catch that. Try again?');
    } catch (error) {
      if (signal.aborted || error instanceof Aborted) throw new Aborted();
      const isOffline = connectionOf(convex) === 'lost';
      const wasCutOff = isOffline || (!(error instanceof VoiceError) && wordsFor(error) === UNREACHABLE);
      if (!wasCutOff || tries === MOST_TRIES) throw new VoiceError(wordsFor(error));
    }
  }
}

async function exchange({ convex, threadId, uri, signal }: Options): Promise<string> {
  const address = plainMutation(convex, threadId, api.voiceInput.clipUrl, {}, { atOnce: true });
  const url = await waitFor(address, signal, ADDRESS);
  const clip = await upload(convex, url, uri, signal);
  const { text } = await waitFor(convex.action(api.voiceInput.transcribe, { clip }), signal, WORDS);
  return text;
}

/**
 * A clip that arrives after nobody waits for it any more is thrown away. Its upload is not cut off: the backend might have
 * all of it by then, and only the answer tells which clip that is.
 */
async function upload(convex: ConvexReactClient, url: string, uri: string, signal: AbortSignal): Promise<string> {
  const uploading = uploadFile({ url, uri, type: 'audio/wav' });
  try {
    return await waitFor(uploading, signal, UPLOAD);
  } catch (error) {
    uploading.then(
      (clip) =>
        convex
          .action(api.voiceInput.discard, { clip })
          .catch((failure: unknown) => console.warn('Couldn’t throw away a cancelled voice clip.', failure)),
      () => {},
    );
    throw error;
  }
}

/** What the person is told of a failure. */
export function wordsFor(error: unknown): string {
  if (error instanceof VoiceError) return error.message;
  if (error instanceof UploadError) return error.reason === 'refused' ? 'Couldn’t transcribe that. Try again?' : UNREACHABLE;
  if (error instanceof LockedThreadError) return ENDED_BY_LOCK;
  if (isSignedOutError(error)) return 'Sign in to use voice input.';
  if (error instanceof ConvexError && typeof error.data === 'string') return error.data;
  const isCut = error instanceof Error && /connection lost|network|offline|timed? ?out/i.test(error.message);
  return isCut ? UNREACHABLE : 'Couldn’t transcribe that. Try again?';
}
