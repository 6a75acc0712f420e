import { useState } from 'react';
import type { HostInstance } from 'react-native';

import type { TranscriptScroll } from '@/chat/scroll/transcript-scroll';
import { isFarFlight, planFlight, type FlightGeometry } from '@/flights/flight-plan';
import type { FlightRequest } from '@/flights/flight-request';
import { takeFlight } from '@/flights/flights';
import { heightNow, rectInNow, windowRectNow } from '@/platform/view-rects';

import { FROM_HERE } from './scroll-drive';

type FlightScroll = Pick<TranscriptScroll, 'pageRef' | 'listRef' | 'placeSent' | 'fly'>;

/** Starts the flights of one transcript. */
export function useFlights(scroll: FlightScroll, reduceMotion: boolean) {
  const [{ launch, ...launcher }] = useState(() => createLauncher(scroll));
  return { ...launcher, launchWaiting: () => launch(reduceMotion) };
}

export function createLauncher(scroll: FlightScroll) {
  let waiting: FlightRequest[] = [];
  const held = new Map<string, () => void>();

  const releaseReply = (key: string) => {
    const release = held.get(key);
    held.delete(key);
    release?.();
  };

  const fly = (request: FlightRequest, reduceMotion: boolean) => {
    const { key, origin, progress, land } = request;
    const geometry = measure(scroll, request);
    if (!geometry) {
      takeFlight(key);
      land(null);
      releaseReply(key);
      return;
    }
    const { from, to, pageHeight } = scroll.placeSent(key, geometry.row.y, geometry.contentHeight, geometry.page.height);
    const flies = !reduceMotion && !isFarFlight(from, to, pageHeight);
    const plan = flies ? planFlight(origin, { ...geometry, from }) : null;
    land(plan);
    if (plan) scroll.fly(from, to, progress);
    else scroll.fly(FROM_HERE, to, null);
    takeFlight(key);
    if (!plan) releaseReply(key);
  };

  return {
    requestFlight(request: FlightRequest) {
      waiting.push(request);
    },
    holdReply(key: string, release: () => void) {
      held.set(key, release);
      return () => {
        if (held.get(key) === release) held.delete(key);
      };
    },
    /** Called after each commit, so that a new row flies from the first frame in which it is seen. */
    launch(reduceMotion: boolean) {
      const requests = waiting;
      waiting = [];
      for (const request of requests) fly(request, reduceMotion);
    },
  };
}

function measure({ pageRef, listRef }: FlightScroll, request: FlightRequest): FlightGeometry | null {
  try {
    return measureNow(pageRef.current, listRef.current?.getInnerViewRef(), request);
  } catch (error) {
    console.warn("A sent message couldn't be lined up with its draft.", error);
    return null;
  }
}

function measureNow(
  page: HostInstance | null,
  content: HostInstance | null | undefined,
  { row, parts, origin }: FlightRequest,
): FlightGeometry | null {
  if (!page || !content || !row) return null;
  const inRow = (view: HostInstance | null | undefined) => (view ? rectInNow(view, row) : null);
  const pageRect = windowRectNow(page);
  const rowRect = rectInNow(row, content);
  const contentHeight = heightNow(content);
  if (!pageRect || !rowRect || contentHeight === null) return null;
  return {
    page: pageRect,
    row: rowRect,
    words: inRow(parts.words),
    tiles: origin.tiles.map((_, index) => inRow(parts.tiles.get(index))),
    contentHeight,
  };
}
