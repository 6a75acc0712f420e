import type { Look } from '../page-style';
import type { TypedLink } from './prompt-link';

/** What the app tells the editor's page. */
export type ToEditor =
  /** `seen` counts the changes that the app knew of: the page has newer words when it has made more. `id` counts these texts. */
  | { tell: 'content'; content: string; seen: number; id: number }
  | { tell: 'look'; look: Look; room: number }
  | { tell: 'setLink'; link: TypedLink }
  | { tell: 'unsetLink' | 'blur' };

/** What the page tells the app: that it wants its text, and whatever the person does. */
export interface FromEditor {
  call: 'onStart' | 'onReady' | 'onFailed' | 'onChange' | 'onFocus' | 'onLink' | 'onRefused';
  value?: unknown;
  /** Counts the changes since the page began. */
  change?: number;
  /** Which of the app's texts it has taken last. */
  taken?: number;
}

/** The name under which the page takes what it is told. */
export const EDITOR = 'korvuEditor';
