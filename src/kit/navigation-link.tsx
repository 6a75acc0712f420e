import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { useContext, type ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { Dressed } from './dressed';
import { EnvProvider } from './environment';
import { FLEX } from './flex';
import type { Modifiers } from './modifiers';
import { NavigationContext } from './navigation';
import { PlainContent, useSlot } from './place';
import { PRESSED_OPACITY } from './press-look';
import { RowChrome, SectionCard } from './row';
import { useParsed } from './use-parsed';

interface NavigationLinkProps {
  /** What is put on the path of the stack around it. */
  value: string;
  children?: ReactNode;
  modifiers?: Modifiers;
}

/** Opens a page of the stack that it stands in. */
export function NavigationLink({ value, children, modifiers }: NavigationLinkProps) {
  const slot = useSlot();
  const parsed = useParsed(modifiers);
  const navigation = useContext(NavigationContext);
  const open = () => navigation?.push(value);

  if (slot === 'section' || slot === 'form') {
    const row = (
      <RowChrome parsed={parsed} onPress={open} label={parsed.a11y.label} trailing={<Onward badge={parsed.badge} />}>
        <EnvProvider changes={parsed.env}>{children}</EnvProvider>
      </RowChrome>
    );
    return slot === 'form' ? <SectionCard>{row}</SectionCard> : row;
  }
  return (
    <Dressed parsed={parsed} named>
      {(style) => (
        <Pressable
          role="button"
          aria-label={parsed.a11y.label}
          onPress={open}
          style={({ pressed }) => [pressed && { opacity: PRESSED_OPACITY }, style]}
        >
          <PlainContent>{children}</PlainContent>
        </Pressable>
      )}
    </Dressed>
  );
}

function Onward({ badge }: { badge?: string | number }) {
  const styles = useStyles();
  return (
    <View style={styles.onward}>
      {badge !== undefined && badge !== '' && (
        <View style={styles.badge}>
          <Text style={styles.count}>{badge}</Text>
        </View>
      )}
      <Icon sf="chevron.right" fallback={IconChevronRight} size={18} ink="foregroundMuted" />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  onward: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  badge: {
    minWidth: 20,
    minHeight: 20,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: colors.danger,
  },
  count: { fontSize: 12, fontWeight: '600', color: '#ffffff' },
}));

FLEX.containers.set(NavigationLink, 'depth');
