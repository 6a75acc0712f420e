import { useCallback, useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';

import type { FittingText as phone, FittingTextProps } from './fitting-text';

/** Browsers shrink no text by themselves. */
export const FittingText = (({ least, style, ...text }: FittingTextProps) => {
  const line = useRef<Text>(null);
  const { fontSize = 14 } = StyleSheet.flatten(style) ?? {};
  // Measuring makes the browser lay out the page. Digits are equally wide, so a number that counts up is not measured.
  const shape = text.children.replace(/\d/g, '0');

  const fit = useCallback(() => {
    const element = line.current as unknown as HTMLElement;
    const words = document.createRange();
    words.selectNodeContents(element);
    element.style.fontSize = `${fontSize}px`;
    // The widths of the page are whole numbers, and half a point too much already costs a letter.
    const share = element.getBoundingClientRect().width / words.getBoundingClientRect().width;
    if (share < 1) element.style.fontSize = `${Math.max(least, share) * fontSize}px`;
  }, [fontSize, least]);

  useLayoutEffect(fit, [fit, shape]);
  // The watcher reports once as it begins, so it stays while the words change.
  useLayoutEffect(() => {
    const watcher = new ResizeObserver(fit);
    watcher.observe((line.current as unknown as HTMLElement).parentElement!);
    return () => watcher.disconnect();
  }, [fit]);

  return <Text {...text} ref={line} numberOfLines={1} style={[style, { fontVariant: ['tabular-nums'] }]} />;
}) satisfies typeof phone;
