import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Strip } from '@/controls/strip';
import { spacing } from '@/foundation/theme/tokens';

import { Dressed } from './dressed';
import { EnvProvider } from './environment';
import { GROW_WIDTH } from './flex';
import { modifierOf, type Modifiers } from './modifiers';
import { usePageTitle } from './page-chrome';
import { PageScroll } from './page-scroll';
import { PlainContent } from './place';
import { SearchField } from './search-field';
import { useParsed } from './use-parsed';

interface ScrollViewProps {
  children?: ReactNode;
  axes?: 'vertical' | 'horizontal';
  showsIndicators?: boolean;
  modifiers?: Modifiers;
}

/** The scrolling body of a page, or a strip that scrolls sideways. */
export const ScrollView = ({ axes = 'vertical', ...view }: ScrollViewProps) =>
  axes === 'horizontal' ? <SidewaysStrip {...view} /> : <PageBody {...view} />;

function PageBody({ children, showsIndicators, modifiers }: Omit<ScrollViewProps, 'axes'>) {
  const { title, search, refresh, env } = useParsed(modifiers);
  const { bottom } = useSafeAreaInsets();
  usePageTitle(title);
  return (
    <PageScroll
      refresh={refresh}
      showsIndicator={showsIndicators}
      isClear={modifierOf(modifiers, 'scrollContentBackground')?.visibility === 'hidden'}
      contentStyle={{ paddingBottom: bottom }}
    >
      {search && (
        <View style={styles.search}>
          <SearchField {...search} />
        </View>
      )}
      <EnvProvider changes={env}>
        <PlainContent axis="vertical">{children}</PlainContent>
      </EnvProvider>
    </PageScroll>
  );
}

function SidewaysStrip({ children, showsIndicators = true, modifiers }: Omit<ScrollViewProps, 'axes'>) {
  const parsed = useParsed(modifiers);
  return (
    <Dressed parsed={parsed} grow={GROW_WIDTH}>
      {(style) => (
        <Strip
          showsHorizontalScrollIndicator={showsIndicators}
          keyboardShouldPersistTaps="handled"
          style={[styles.strip, style]}
        >
          <PlainContent axis="horizontal">
            <View style={styles.row}>{children}</View>
          </PlainContent>
        </Strip>
      )}
    </Dressed>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm, paddingBottom: spacing.xs },
  strip: { flexGrow: 0 },
  row: { flexDirection: 'row', alignItems: 'stretch' },
});
