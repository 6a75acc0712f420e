import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import { ScrollView, Text, View } from 'react-native';

import { planLabel, type PlanView } from '@/code/step-words/plan-view';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { PlanRing } from '@/reply/steps/plan-ring';
import { PlanStep } from '@/reply/steps/plan-step';

export const SMALL_HEIGHT = 36;

const SCALE = { maxFontSizeMultiplier: 1.2 };

interface Props {
  view: PlanView;
  width: number;
}

/** The step under way, and its place in the plan. */
export function SmallFace({ view, width }: Props) {
  const styles = useStyles();
  const { outcome, steps, current, total } = view;
  const isAtStep = outcome === 'working' && current < total;
  return (
    <View style={[styles.small, { maxWidth: width }]}>
      <PlanRing view={view} size={16} ink="foregroundSoft" />
      <Text numberOfLines={1} {...SCALE} style={styles.headline}>
        {(isAtStep && steps[current]?.title) || planLabel(view)}
      </Text>
      {isAtStep && (
        <Text {...SCALE} style={styles.count}>
          {current + 1} of {total}
        </Text>
      )}
    </View>
  );
}

/** The whole plan. */
export function OpenFace({ view, width }: Props) {
  const styles = useStyles();
  return (
    <View style={{ width }}>
      <View style={styles.header}>
        <PlanRing view={view} size={16} ink="foregroundSoft" />
        <Text numberOfLines={1} {...SCALE} style={[styles.headline, styles.label]}>
          {planLabel(view)}
        </Text>
        <Icon sf="chevron.down" fallback={IconChevronDown} size={14} ink="foregroundMuted" />
      </View>
      <ScrollView
        scrollsToTop={false}
        showsVerticalScrollIndicator={false}
        alwaysBounceVertical={false}
        style={styles.steps}
        contentContainerStyle={styles.list}
      >
        {view.steps.map((step, index) => (
          <PlanStep key={index} step={step} />
        ))}
      </ScrollView>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  small: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    height: SMALL_HEIGHT,
    paddingLeft: 10,
    paddingRight: 14,
  },
  headline: { flexShrink: 1, fontSize: 14, fontWeight: '500', color: colors.foreground },
  label: { flex: 1 },
  count: { flexShrink: 0, fontSize: 13, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, height: 40, paddingHorizontal: spacing.md },
  steps: { flexGrow: 0, maxHeight: 260 },
  list: { paddingHorizontal: spacing.md, paddingBottom: 10 },
}));
