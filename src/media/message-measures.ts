import { createContext, useContext } from 'react';

import type { CardSizes, PictureSizes, Size } from '@/message/measured-sizes';
import { isWebAddress } from '@/message/readers/tolerant';

import { reportCard, reportPicture, type CardReport, type SendSizes } from './size-reports';

interface Reporter {
  /** Takes a picture's natural size in pixels. */
  picture(address: string, width: number, height: number): void;
  /** Takes the size of a visual page's frame. */
  visual(key: string, width: number, height: number): void;
  /** Takes the size of a diagram's drawing. */
  diagram(key: string, width: number, height: number): void;
}

interface MessageMeasures {
  pictures?: PictureSizes;
  cards?: CardSizes;
  /** Where new measurements go; null where none may be reported. */
  report: Reporter | null;
  /** The thread is locked: nothing of its pictures goes into files. */
  offDisk?: boolean;
}

/** Given by a transcript row to everything drawn in it. */
export const MessageMeasuresContext = createContext<MessageMeasures>({ report: null });

export const useMessageMeasures = () => useContext(MessageMeasuresContext);

/** What the message knows of the picture at an address. */
export function usePictureSize(address: string | undefined): Size | undefined {
  const { pictures } = useMessageMeasures();
  return pictures && address !== undefined && Object.hasOwn(pictures, address) ? pictures[address] : undefined;
}

interface MeasuredMessage {
  threadId: string | null;
  messageId: string;
  edition?: string;
  pending?: boolean;
  sealed?: boolean;
  /** The thread is locked. Its addresses and sizes would reach the backend in the clear. */
  locked: boolean;
  pictures?: PictureSizes;
  cards?: CardSizes;
  /** Takes what was measured to the backend. */
  send: SendSizes;
}

export function useMeasuresFor(message: MeasuredMessage): MessageMeasures {
  const { threadId, messageId, edition, pending, sealed, locked, pictures, cards, send } = message;
  if (locked) return { pictures, cards, report: null, offDisk: true };
  if (threadId === null || pending || sealed) return { pictures, cards, report: null };
  return { pictures, cards, report: reporterFor(send, threadId, messageId, edition) };
}

function reporterFor(send: SendSizes, threadId: string, messageId: string, edition?: string): Reporter {
  const card = (kind: CardReport['kind']) => (key: string, width: number, height: number) => {
    if (width > 0 && height > 0) reportCard(send, threadId, { messageId, kind, key, ...rounded(width, height) }, edition);
  };
  return {
    picture(url, width, height) {
      if (!isWebAddress(url) || !(width > 0 && height > 0)) return;
      reportPicture(send, threadId, { messageId, url, ...rounded(width, height) }, edition);
    },
    visual: card('visual'),
    diagram: card('diagram'),
  };
}

const rounded = (width: number, height: number): Size => ({ width: Math.round(width), height: Math.round(height) });
