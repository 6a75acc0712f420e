import type { EmbedMatch } from './embeds';

/** What a link on a line of its own points to, where that can be shown in its place. */
export type LinkedMedia = {
  /** As the link has it. */
  url: string;
  /** The text of the link, where that says more than the address. */
  title?: string;
} & (
  | ({ kind: 'embed' } & EmbedMatch)
  | { kind: 'gif'; source: string }
  | { kind: 'video'; source: string; loops: boolean }
  | { kind: 'audio'; source: string; name: string; host: string }
  | { kind: 'file'; name: string; type: string; host: string }
);
