import { useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/foundation/theme/tokens';
import { LongProse } from '@/prose/long-prose';
import { fenced } from '@/readers/block-markdown';

import { PAGE_PADDING } from '../page-measures';

/** Code has a ground of its own that reaches further out. */
const CODE_OVERHANG = 4;

export interface PageProps {
  /** Another id is another page, which starts at its top. */
  id: string;
  content: string;
  language?: string;
  /** Stands under the page. */
  foot?: ReactNode;
}

/** A text that is only read. */
export function ReadPage({ id, content, format, language, foot }: PageProps & { format: 'code' | 'markdown' }) {
  const { bottom } = useSafeAreaInsets();
  const isCode = format === 'code';
  const text = useMemo(() => (isCode ? fenced(content, language) : content), [content, isCode, language]);
  const side = PAGE_PADDING.side - (isCode ? CODE_OVERHANG : 0);
  const under = foot ? 0 : bottom;
  const page = useMemo(
    () => ({ paddingTop: PAGE_PADDING.top, paddingHorizontal: side, paddingBottom: spacing.xl + under }),
    [side, under],
  );
  return (
    <View style={styles.fill}>
      <LongProse key={id} text={text} contentStyle={page} bottom={under} />
      {foot}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
