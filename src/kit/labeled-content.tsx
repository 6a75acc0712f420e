/*
 * Lays out a label and a value on one wrapping line, inside AsRow and Dressed with one parsed set
 * of modifiers. The value gets an environment of its own, so that its ink can differ from the
 * label's.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { Dressed } from './dressed';
import { EnvProvider, useEnv } from './environment';
import { GROW_WIDTH } from './flex';
import { LabelText } from './label-text';
import type { Modifiers } from './modifiers';
import { PlainContent } from './place';
import { AsRow } from './row';
import { useParsed } from './use-parsed';

interface LabeledContentProps {
  label: ReactNode;
  children?: ReactNode;
  modifiers?: Modifiers;
}

/** A label at the start of a line, and a value at its end; below it where a line can't hold both. */
export function LabeledContent({ label, children, modifiers }: LabeledContentProps) {
  const parsed = useParsed(modifiers);
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={GROW_WIDTH}>
        {(style) => (
          <View style={[styles.line, style]}>
            <View style={styles.label}>
              <LabelText label={label} />
            </View>
            <Value>{children}</Value>
          </View>
        )}
      </Dressed>
    </AsRow>
  );
}

function Value({ children }: { children: ReactNode }) {
  // An ink set around the line also colours the value; only without one is it muted.
  const { ink } = useEnv();
  const { foregroundMuted } = useColors();
  return (
    <View style={styles.value}>
      <EnvProvider changes={{ ink: ink ?? foregroundMuted }}>
        <PlainContent>{children}</PlainContent>
      </EnvProvider>
    </View>
  );
}

/**
 * The value grows over what the label leaves and aligns its content to the end, so it stays at the
 * end even when wrapped onto a second line. The width limits keep long words from running out of
 * the line.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md, rowGap: 2 },
  label: { maxWidth: '100%' },
  value: { flexGrow: 1, maxWidth: '100%', alignItems: 'flex-end' },
});
