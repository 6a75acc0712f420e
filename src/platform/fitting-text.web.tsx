import { useLayoutEffect, useRef, type RefObject } from 'react';
import { StyleSheet, Text } from 'react-native';

import type { FittingText as phone, FittingTextProps } from './fitting-text';

/** The font size that a line is meant to have, and the least share of it. */
interface Size {
  fontSize: number;
  least: number;
}

const changed = new Map<HTMLElement, Size>();

/** Fits a line before the browser draws, together with all others that changed. */
function fitSoon(line: HTMLElement, size: Size): void {
  if (changed.size === 0) queueMicrotask(fitChanged);
  changed.set(line, size);
}

/** Measuring after a change makes the browser lay out the page, so all lines are changed before the first is measured. */
function fitChanged(): void {
  const lines = [...changed];
  changed.clear();
  for (const [line, { fontSize }] of lines) line.style.fontSize = `${fontSize}px`;
  const shares = lines.map(([line]) => {
    const words = document.createRange();
    words.selectNodeContents(line);
    // The widths of the page are whole numbers, and half a point too much already costs a letter.
    return line.getBoundingClientRect().width / words.getBoundingClientRect().width;
  });
  lines.forEach(([line, { fontSize, least }], index) => {
    const share = shares[index]!;
    if (share < 1) line.style.fontSize = `${Math.max(least, share) * fontSize}px`;
  });
}

const linesIn = new Map<Element, Map<HTMLElement, Size>>();
let watcher: ResizeObserver | undefined;

/** Fits the line whenever the room around it changes. One watcher hears of all rooms at once. */
function fitToRoom(line: HTMLElement, size: Size): () => void {
  const room = line.parentElement!;
  watcher ??= new ResizeObserver((entries) => {
    for (const { target } of entries) linesIn.get(target)?.forEach((each, inRoom) => fitSoon(inRoom, each));
  });
  const lines = linesIn.get(room) ?? new Map<HTMLElement, Size>();
  linesIn.set(room, lines.set(line, size));
  watcher.observe(room);
  return () => {
    lines.delete(line);
    if (lines.size > 0) return;
    linesIn.delete(room);
    watcher?.unobserve(room);
  };
}

const elementOf = (ref: RefObject<Text | null>) => ref.current as unknown as HTMLElement;

/** Browsers shrink no text by themselves. */
export const FittingText = (({ least, style, ...text }: FittingTextProps) => {
  const ref = useRef<Text>(null);
  const { fontSize = 14 } = StyleSheet.flatten(style) ?? {};
  // Digits are equally wide, so a number that counts up is not measured.
  const shape = text.children.replace(/\d/g, '0');

  useLayoutEffect(() => fitSoon(elementOf(ref), { fontSize, least }), [fontSize, least, shape]);
  useLayoutEffect(() => fitToRoom(elementOf(ref), { fontSize, least }), [fontSize, least]);

  return <Text {...text} ref={ref} numberOfLines={1} style={[style, { fontVariant: ['tabular-nums'] }]} />;
}) satisfies typeof phone;
