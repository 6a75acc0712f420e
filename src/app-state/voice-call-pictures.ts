import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

interface PictureOfCall {
  key: string;
  /** The message that it belongs to. */
  messageId: string;
  /** What was asked for; its caption. */
  prompt?: string;
}

export interface PaintedPicture extends PictureOfCall {
  state: 'ready';
  url: string;
  /** In pixels; 0 while nobody knows it. */
  width: number;
  height: number;
}

/** What the assistant paints during a call. */
export type CallPicture = PaintedPicture | (PictureOfCall & { state: 'painting' | 'failed' });

const NONE: readonly CallPicture[] = [];
const pictures = createStore(NONE);

/** The oldest first. */
export const callPictures = pictures.get;

export const useCallPictures = () => useStore(pictures);

export function setCallPictures(next: readonly CallPicture[]): void {
  pictures.set((current) => (isSameList(next, current) ? current : next.length > 0 ? next : NONE));
}

export const clearCallPictures = () => pictures.set(NONE);

forgetOnSignOut('pictures of a voice call', clearCallPictures);

const isSameList = (some: readonly CallPicture[], others: readonly CallPicture[]) =>
  some.length === others.length && some.every((picture, place) => isSame(picture, others[place]!));

function isSame(one: CallPicture, other: CallPicture): boolean {
  if (one.key !== other.key) return false;
  if (one.state !== 'ready' || other.state !== 'ready') return one.state === other.state;
  return one.url === other.url && one.width === other.width && one.height === other.height;
}
