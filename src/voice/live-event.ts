const TYPES = [
  'session.started',
  'session.input_transcript.delta',
  'session.output_transcript.delta',
  'session.delegation.created',
  'session.commentary.appended',
  'session.thinking.appended',
  'session.instructions.appended',
  'session.paused',
  'session.resumed',
  'session.input_audio.muted',
  'session.input_audio.unmuted',
  'session.usage.updated',
  'session.closed',
  'error',
  'info',
] as const;

/** What the voice service tells during a call. The fields beside the type depend on it. */
export interface LiveEvent {
  type: (typeof TYPES)[number];
  [field: string]: unknown;
}

const isLiveEvent = (value: unknown): value is LiveEvent =>
  typeof value === 'object' && value !== null && 'type' in value && TYPES.some((type) => type === value.type);

/** Null for anything else that comes over the line. */
export function parseLiveEvent(data: unknown): LiveEvent | null {
  if (typeof data !== 'string') return null;
  try {
    const value: unknown = JSON.parse(data);
    return isLiveEvent(value) ? value : null;
  } catch {
    return null;
  }
}
