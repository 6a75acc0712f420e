import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useReplyInk } from './inks';
import { codeSpanShape, type TextRole } from './text-shapes';

/**
 * A short piece of code in a line of text. It keeps the full ink where the prose around it is soft. It is text itself, as a
 * phone copies nothing else among words; only browsers make a pill of its ground.
 */
export function InlineCode({ role, children }: { role: TextRole; children: ReactNode }) {
  const ink = useReplyInk();
  return <Text style={[ink.text, codeSpanShape(role), ink.codeSpan, styles.pill]}>{children}</Text>;
}

const styles = StyleSheet.create({ pill: { borderRadius: 5, paddingHorizontal: 5 } });
