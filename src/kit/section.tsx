import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { EnvProvider } from './environment';
import { FOOTNOTE_FONT } from './fonts';
import { MenuDivider, MenuNote, useMenuGroupIndex } from './menu-sheet';
import { SlotProvider, useSlot } from './place';
import { ROW_INSET, SectionCard } from './row';
import { Text } from './text';

interface SectionProps {
  title?: string;
  /** Drawn in place of the title. */
  header?: ReactNode;
  footer?: ReactNode;
  children?: ReactNode;
}

/** A group of rows, with a heading above and a note below. In a menu it is a titled group of lines. */
export function Section({ title, header, footer, children }: SectionProps) {
  const slot = useSlot();
  if (slot === 'menu') return <MenuGroup title={title}>{children}</MenuGroup>;
  if (slot === 'section') return children;

  const head = header ?? (title ? <Heading>{title}</Heading> : null);
  return (
    <View style={slot === 'form' && styles.wide}>
      {head && (
        <View style={styles.head}>
          <SlotProvider slot="none">
            <EnvProvider changes={FOOTNOTE}>{asText(head)}</EnvProvider>
          </SlotProvider>
        </View>
      )}
      {slot === 'form' ? <SectionCard>{children}</SectionCard> : <SlotProvider slot="none">{children}</SlotProvider>}
      {footer ? <Footer>{footer}</Footer> : null}
    </View>
  );
}

function MenuGroup({ title, children }: Pick<SectionProps, 'title' | 'children'>) {
  const index = useMenuGroupIndex();
  return (
    <>
      {index > 0 && <MenuDivider />}
      {title ? <MenuNote>{title}</MenuNote> : null}
      {children}
    </>
  );
}

/** Phones draw no bare words outside of a text. */
const asText = (node: ReactNode) => (typeof node === 'string' ? <Text>{node}</Text> : node);

const FOOTNOTE = { font: FOOTNOTE_FONT };

function Heading({ children }: { children: string }) {
  const { foregroundMuted } = useColors();
  return (
    <EnvProvider changes={{ ink: foregroundMuted }}>
      <Text>{children}</Text>
    </EnvProvider>
  );
}

function Footer({ children }: { children: ReactNode }) {
  const { foregroundMuted } = useColors();
  return (
    <View style={styles.foot}>
      <SlotProvider slot="none">
        <EnvProvider changes={{ font: FOOTNOTE_FONT, ink: foregroundMuted }}>{asText(children)}</EnvProvider>
      </SlotProvider>
    </View>
  );
}

const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  // English words begin at the left of their box, so on a mirrored phone the box has to stand at the right.
  head: { alignItems: 'flex-start', paddingHorizontal: ROW_INSET, paddingBottom: spacing.sm },
  foot: { alignItems: 'flex-start', paddingHorizontal: ROW_INSET, paddingTop: spacing.sm },
});
