/*
 * Draws a scrolling page whose modifiers supply its title, refresh, search field and environment.
 * The children are told that they stand in a form and are laid out vertically, which lets
 * components such as a disclosure group bring their own card.
 */
import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/foundation/theme/tokens';

import { EnvProvider } from './environment';
import type { Modifiers } from './modifiers';
import { usePageTitle } from './page-chrome';
import { PageScroll } from './page-scroll';
import { AxisProvider, SlotProvider } from './place';
import { SearchField } from './search-field';
import { useParsed } from './use-parsed';

interface FormProps {
  children?: ReactNode;
  modifiers?: Modifiers;
}

/** A page of sections, each a card of rows. */
export function Form({ children, modifiers }: FormProps) {
  // The environment goes around the children only, so the search field above them doesn't take on
  // its changes.
  const { title, refresh, search, env } = useParsed(modifiers);
  // Added to the bottom padding, so the last section can scroll clear of the area the system keeps
  // there.
  const { bottom } = useSafeAreaInsets();
  usePageTitle(title);
  return (
    <PageScroll
      refresh={refresh}
      contentStyle={{
        gap: spacing.xl,
        paddingHorizontal: spacing.lg,
        paddingTop: spacing.sm,
        paddingBottom: bottom + spacing.xxl,
      }}
    >
      {search && <SearchField {...search} />}
      <EnvProvider changes={env}>
        <SlotProvider slot="form">
          <AxisProvider axis="vertical">{children}</AxisProvider>
        </SlotProvider>
      </EnvProvider>
    </PageScroll>
  );
}
