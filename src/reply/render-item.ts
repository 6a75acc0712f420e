import type { LinkedMedia } from '@/media/linked-media';
import type { Phase, PhaseOf } from '@/message/phases';

/**
 * One thing that a reply shows, from top to bottom. Its key comes from its place in the text or among the phases, so it
 * stays the same while the reply grows.
 */
export type RenderItem = TextItem | RunItem | FenceItem | MediaItem | CardItem | FieldItem;

/** A piece of prose, never blank. */
interface TextItem {
  type: 'text';
  key: string;
  text: string;
  /** Where it begins in the reply's text. */
  start: number;
}

/** Steps of work that follow each other. */
interface RunItem {
  type: 'run';
  key: string;
  /** Empty only while a working reply waits for its next step. */
  phases: readonly Phase[];
  /** The reply is working on it. */
  live: boolean;
  /** The step under way. */
  activity?: Phase;
}

/** A fenced block that is drawn instead of shown as code. */
interface FenceItem {
  type: 'ui' | 'diagram';
  key: string;
  source: string;
  start: number;
  /** Its last line has arrived. */
  closed: boolean;
}

/** A link on a line of its own to something that can be shown. */
interface MediaItem {
  type: 'media';
  key: string;
  media: LinkedMedia;
  start: number;
}

export interface CardItem {
  type: 'card';
  key: string;
  phase: Phase;
  /** All code sessions that share this card. */
  group?: readonly PhaseOf<'code'>[];
}

/** A place where the person types something private. */
interface FieldItem {
  type: 'field';
  key: string;
  /** The position of the phase that it stands before. */
  index: number;
}
