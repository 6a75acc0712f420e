/*
 * Shows raw text in a box that scrolls sideways, either as plain monospaced lines or as a diff.
 */
import { StyleSheet } from 'react-native';

import { terminalText } from '@/foundation/terminal-text';
import type { Inks } from '@/prose/inks';
import { MonoText, PlainDiff } from '@/prose/mono-text';
import { SideScroll } from '@/controls/side-scroll';

interface MonoBlockProps {
  text: string;
  ink?: keyof Inks;
  diff?: boolean;
}

/** Raw text, such as the output of a command. Long lines scroll sideways. */
export function MonoBlock({ text, ink = 'soft', diff = false }: MonoBlockProps) {
  // Only plain text goes through terminalText; a diff is handed on exactly as it came.
  const Lines = diff ? PlainDiff : MonoText;
  return (
    <SideScroll style={styles.content}>
      <Lines text={diff ? text : terminalText(text)} ink={ink} />
    </SideScroll>
  );
}

const styles = StyleSheet.create({ content: { paddingRight: 16 } });
