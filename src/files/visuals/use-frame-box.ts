import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useMessageMeasures } from '@/media/message-measures';
import { isNewFrameHeight, nearestHeight } from '@/message/readers/card-sizes';
import { windowRectNow } from '@/platform/view-rects';

import { rememberedFrameHeights, rememberFrameHeight, UNKNOWN_FRAME_HEIGHT } from './frame-heights';

/** A height that stays for so long is worth telling the person's other phones. */
const REPORT_MS = 1500;
const MOST_REPORTS = 3;

interface Options {
  /** Goes before any height of the page. */
  override?: number;
  /** The visual is as it will stay. */
  settled: boolean;
}

/** Gives a visual's card the height that its page took before, until the page says it anew. */
export function useFrameBox(key: string | undefined, { override, settled }: Options) {
  const { cards, report } = useMessageMeasures();
  const kept = key === undefined ? undefined : cards?.visuals[key];
  const box = useRef<View>(null);
  const width = useRef<number>(undefined);
  const hasReported = useRef(false);
  const reports = useRef(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const known = (at: number | undefined) =>
    nearestHeight([...((key !== undefined && rememberedFrameHeights(key)) || []), ...(kept ?? [])], at);
  const [height, setHeight] = useState(() => known(undefined) ?? UNKNOWN_FRAME_HEIGHT);
  const fit = useSteadyCallback(() => {
    const next = known(width.current);
    if (next !== undefined) setHeight(next);
  });

  useLayoutEffect(() => {
    hasReported.current = false;
    const measured = box.current && windowRectNow(box.current)?.width;
    if (!measured) return;
    width.current = measured;
    fit();
  }, [fit, key]);
  useLayoutEffect(() => {
    if (kept && !hasReported.current) fit();
  }, [fit, kept]);
  useEffect(() => () => clearTimeout(timer.current), []);

  const onLayout = useSteadyCallback(({ nativeEvent }: LayoutChangeEvent) => {
    const next = nativeEvent.layout.width;
    if (width.current !== undefined && Math.abs(next - width.current) < 0.5) return;
    width.current = next;
    fit();
  });

  const tell = useSteadyCallback((reported: number) => {
    const size = [Math.round(width.current ?? 0), Math.round(reported)] as const;
    if (key === undefined || !settled || reports.current >= MOST_REPORTS || !isNewFrameHeight(kept, ...size)) return;
    reports.current += 1;
    report?.visual(key, ...size);
  });

  /** Takes the height that the page reports. */
  const take = useSteadyCallback((reported: number) => {
    hasReported.current = true;
    if (key !== undefined) rememberFrameHeight(key, width.current ?? 0, reported);
    setHeight(reported);
    clearTimeout(timer.current);
    if (settled && report) timer.current = setTimeout(() => tell(reported), REPORT_MS);
  });

  return { box, onLayout, target: override ?? height, take };
}
