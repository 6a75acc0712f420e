import { FlatList, Pressable, Text } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { Store } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { useListTopInset, type Page } from '@/home/shell-geometry';
import { useThreadSummaries } from '@/home/thread-summaries';

interface Props {
  /** The page that the drawer stands on. */
  page: Store<Page>;
  /** From 0, with the list in view, to 1, with the chat in view. */
  progress: SharedValue<number>;
  docked: boolean;
  activeThreadId: string | null;
  onOpenThread: (threadId: string) => void;
  onThreadRemoved: (threadId: string) => void;
  onOpenAccount: () => void;
  onNewThread: () => void;
}

/** The person's threads by their titles. */
export function ThreadsPage({ progress, docked, activeThreadId, onOpenThread }: Props) {
  const styles = useStyles();
  const threads = useThreadSummaries();
  const { top: safeTop } = useSafeAreaInsets();
  const listTop = useListTopInset();
  const moving = useAnimatedStyle(() => {
    const away = docked ? 0 : progress.get();
    return { opacity: Math.min(Math.max(1 - away / 0.7, 0), 1), transform: [{ translateX: -36 * away }] };
  });

  return (
    <Animated.View
      pointerEvents="box-none"
      style={[styles.page, { paddingTop: docked ? listTop : safeTop + spacing.xl }, !docked && styles.sides, moving]}
    >
      <FlatList
        data={threads}
        keyExtractor={({ id }) => id}
        renderItem={({ item: { id, title } }) => (
          <Pressable
            role="button"
            aria-current={id === activeThreadId ? 'page' : undefined}
            onPress={() => onOpenThread(id)}
            style={styles.row}
          >
            <Text numberOfLines={1} style={[styles.title, id === activeThreadId && styles.active]}>
              {title}
            </Text>
          </Pressable>
        )}
      />
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1 },
  // Beside the list a tap brings the chat back.
  sides: { paddingLeft: spacing.md, paddingRight: spacing.xl },
  row: { paddingVertical: spacing.md, paddingHorizontal: spacing.xl },
  title: { ...typography.body, color: colors.foregroundSoft },
  active: { color: colors.foreground },
}));
