import { Fragment, useContext, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { windowRectNow } from '@/platform/view-rects';

import { TranscriptHostContext } from '../transcript-host';
import type { Viewport } from '../viewport';

/** Shorter lists are simply drawn. */
const MOST_ROWS = 60;
const CHUNK = 24;
/** Chunks that are likely to be seen first. */
const FIRST_CHUNKS = 2;
/** The height that a row is taken to have until it has been drawn. */
const ROW_GUESS = 34;
/** How far beyond the window rows are drawn, in heights of the window. */
const REACH = 1.5;

interface WindowedRowsProps {
  count: number;
  row: (index: number) => ReactNode;
}

/** A list of rows inside a transcript. Of a long one only what is near the screen is drawn. */
export function WindowedRows({ count, row }: WindowedRowsProps) {
  const viewport = useContext(TranscriptHostContext)?.viewport;
  const rows = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, place) => <Fragment key={from + place}>{row(from + place)}</Fragment>);

  if (!viewport || count <= MOST_ROWS) return rows(0, count);
  return Array.from({ length: Math.ceil(count / CHUNK) }, (_, index) => {
    const from = index * CHUNK;
    const to = Math.min(from + CHUNK, count);
    return (
      <Chunk key={index} viewport={viewport} guess={index < FIRST_CHUNKS ? null : (to - from) * ROW_GUESS}>
        {() => rows(from, to)}
      </Chunk>
    );
  });
}

interface ChunkProps {
  viewport: Viewport;
  /** The height to keep free at first, or null to begin with the rows. */
  guess: number | null;
  children: () => ReactNode;
}

function Chunk({ viewport, guess, children }: ChunkProps) {
  const box = useRef<View>(null);
  const { height } = useWindowDimensions();
  /** What is kept free in place of the rows, so that nothing moves. */
  const [room, setRoom] = useState(guess);

  const look = useSteadyCallback(() => {
    const rect = box.current && windowRectNow(box.current);
    if (!rect) return;
    const isNear = rect.y < (1 + REACH) * height && rect.y + rect.height > -REACH * height;
    if (isNear) setRoom(null);
    else if (room === null) setRoom(rect.height);
  });
  useLayoutEffect(() => {
    look();
    return viewport.subscribe(() => look());
  }, [look, viewport]);

  return (
    <View ref={box} style={room !== null && { height: room }}>
      {room === null && children()}
    </View>
  );
}
