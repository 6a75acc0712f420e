import type { ReactNode } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';

import { useTextScale } from '@/foundation/theme/text-scale';

import { AmongWords, lineMargins } from './inline-box';
import { useReplyInk } from './inks';
import { SelectableText } from './selectable-text';
import { codeSpanShape, roleScale, roleShape, type TextRole } from './text-shapes';

/** A short piece of code in a line of text, on a pill. It keeps the full ink where the prose around it is soft. */
export function InlineCode({ role, children }: { role: TextRole; children: ReactNode }) {
  const ink = useReplyInk();
  const most = roleScale(role);
  const scale = useTextScale(most);
  const code = codeSpanShape(role);

  // Browsers round the corners of text itself, which then stays one run of words for selecting and copying.
  if (Platform.OS === 'web') return <Text style={[ink.text, code, ink.codeSpan, styles.pill]}>{children}</Text>;

  const lineHeight = Math.round(code.fontSize * 1.25);
  return (
    <AmongWords>
      <View style={[ink.codeSpan, styles.pill, lineMargins(lineHeight * scale, roleShape(role).fontSize * scale)]}>
        <SelectableText scale={most} style={[ink.text, code, { lineHeight, includeFontPadding: false }]}>
          {children}
        </SelectableText>
      </View>
    </AmongWords>
  );
}

const styles = StyleSheet.create({ pill: { borderRadius: 5, paddingHorizontal: 5 } });
