/*
 * Draws the options of a pull request as three separate pieces: a dimming backdrop, a round button
 * and the sheet of choices. The parent must hand all of them the same `motion`, since its `open`
 * flag and animated styles are what keep them in step. Nothing here holds state of its own: a tap
 * goes out through `toggle`, `close`, `onMethod` or `onAction`, and the result comes back as new
 * props.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronUp from '@tabler/icons-react-native/IconChevronUp';
import IconDots from '@tabler/icons-react-native/IconDots';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { GlassPane } from '@/controls/glass-pane';
import { GlassSurface } from '@/controls/glass-surface';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import type { MergeMethod } from '../records/allowed';
import { BUTTON, RADIUS, type useOptionsMotion } from './options-motion';
import { mergeMethods, type PullAction, type PullChoices } from './pull-actions';

/**
 * Derived from the hook, so that a field renamed there fails to compile here. The import is for
 * the type alone; the hook itself runs in a parent.
 */
type Motion = ReturnType<typeof useOptionsMotion>;

/** Dims what the options lie over. */
export function OptionsBackdrop({ motion: { open, close, backdrop } }: { motion: Motion }) {
  // The backdrop stays mounted while closed, so it has to be taken out of use in three ways:
  // hidden from screen readers, passed through by touches, and skipped by the keyboard. Without
  // `untouchable` it would go on catching taps over the whole area that it fills.
  return (
    <Animated.View aria-hidden={!open} style={[styles.backdrop, !open && styles.untouchable, backdrop]}>
      <Pressable role="button" aria-label="Dismiss options" tabIndex={open ? 0 : -1} onPress={close} style={styles.fill} />
    </Animated.View>
  );
}

interface OptionsButtonProps {
  motion: Motion;
  /**
   * Tells whether the options belong to a merge. It changes the spoken label and leaves out the
   * dots, so that the chevron is the only glyph.
   */
  hasMethod: boolean;
}

export function OptionsButton({ motion: { open, toggle, dots, arrow }, hasMethod }: OptionsButtonProps) {
  // The glyphs are positioned absolutely and lie on the same spot. `dots` and `arrow` style them
  // separately, so both must stay mounted for a change from one to the other.
  return (
    <GlassSurface radius={RADIUS} interactive style={styles.button}>
      <Pressable
        role="button"
        aria-label={hasMethod ? 'Merge options' : 'Pull request options'}
        aria-expanded={open}
        onPress={toggle}
        style={styles.face}
      >
        {!hasMethod && (
          <Animated.View style={[styles.glyph, dots]}>
            <Icon sf="ellipsis" fallback={IconDots} size={20} ink="foreground" />
          </Animated.View>
        )}
        <Animated.View style={[styles.glyph, arrow]}>
          <Icon sf="chevron.up" fallback={IconChevronUp} size={20} ink="foreground" />
        </Animated.View>
      </Pressable>
    </GlassSurface>
  );
}

interface OptionsSheetProps {
  motion: Motion;
  choices: PullChoices;
  /**
   * Turns off the rows of actions only; a merge method can still be picked meanwhile.
   */
  busy: boolean;
  onMethod: (method: MergeMethod) => void;
  /**
   * Receives the whole action, not just its name. The rows use `label` as their key, so labels
   * within `others` must differ.
   */
  onAction: (action: PullAction) => void;
}

/** The ways to merge, and all that isn't done by the main button. */
export function OptionsSheet({ motion, choices: { methods, method, others }, busy, onMethod, onAction }: OptionsSheetProps) {
  const themed = useStyles();
  const colors = useColors();
  const { open, frame, rows, radius } = motion;
  // A single method leaves nothing to choose, so `['squash']` shows no heading and no radio
  // buttons, only the other actions. The dividing line needs both groups, or it would stand at an
  // edge.
  const hasMethods = methods.length > 1;
  // Like the backdrop, the sheet remains mounted when closed and must then be hidden and
  // untouchable. The glass comes first so that it lies beneath the rows, and each of the two has
  // its own animated style.
  return (
    <View aria-hidden={!open} style={[styles.sheet, !open && styles.untouchable]}>
      <GlassPane radius={radius} fallback={colors.glassFill} style={frame} />
      <Animated.View style={[styles.rows, rows]}>
        <ScrollView bounces={false} contentContainerStyle={styles.list}>
          {hasMethods && (
            <>
              <Text role="heading" style={themed.heading}>
                Merge method
              </Text>
              <View role="radiogroup">
                {methods.map((one) => (
                  <Pressable
                    key={one}
                    role="radio"
                    aria-checked={one === method}
                    onPress={() => onMethod(one)}
                    style={({ pressed }) => [styles.row, (pressed || one === method) && themed.lit]}
                  >
                    <Words label={mergeMethods[one].name} detail={mergeMethods[one].detail} ink={colors.foreground} />
                    {one === method && <Icon sf="checkmark" fallback={IconCheck} size={18} ink="foreground" />}
                  </Pressable>
                ))}
              </View>
              {others.length > 0 && <View style={themed.rule} />}
            </>
          )}
          {others.map((action) => (
            <ActionRow key={action.label} action={action} off={busy || action.blocked === true} onPress={() => onAction(action)} />
          ))}
        </ScrollView>
      </Animated.View>
    </View>
  );
}

function ActionRow({ action, off, onPress }: { action: PullAction; off: boolean; onPress: () => void }) {
  const themed = useStyles();
  const colors = useColors();
  // Being off is tested first, so a blocked `close` looks muted and not red. Red is kept for a
  // close that can really be pressed.
  const ink = off ? colors.foregroundMuted : action.action === 'close' ? colors.danger : colors.foreground;
  return (
    <Pressable role="button" disabled={off} onPress={onPress} style={({ pressed }) => [styles.row, pressed && themed.lit]}>
      <Words label={action.label} detail={action.detail} ink={ink} />
    </Pressable>
  );
}

/**
 * `ink` colours the label only; the detail keeps its soft colour even in a row that is off.
 */
function Words({ label, detail, ink }: { label: string; detail?: string; ink: string }) {
  const themed = useStyles();
  return (
    <View style={styles.words}>
      <Text style={[themed.label, { color: ink }]}>{label}</Text>
      {detail && <Text style={themed.detail}>{detail}</Text>}
    </View>
  );
}

/**
 * Holds what does not depend on the theme. `sheet` is capped at 76% of its parent, and
 * `flexShrink` down to `rows` lets a long list scroll inside that height. `rows` clips its content
 * to the rounded corners and scales from the bottom right. In `words`, `minWidth: 0` lets long
 * text wrap instead of pushing the checkmark out of the row.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  untouchable: { pointerEvents: 'none' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.18)' },
  button: { width: BUTTON, height: BUTTON },
  face: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  glyph: { position: 'absolute' },
  sheet: { maxHeight: '76%', flexShrink: 1 },
  rows: { flexShrink: 1, borderRadius: RADIUS, overflow: 'hidden', transformOrigin: 'bottom right' },
  list: { padding: 8 },
  row: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
  },
  words: { flex: 1, minWidth: 0 },
});

/**
 * Styles that need the theme's colours or type. `lit` marks both a pressed row and the chosen
 * merge method, so a change to it shows in both.
 */
const useStyles = createThemedStyles((colors) => ({
  lit: { backgroundColor: colors.hover },
  heading: { ...typography.footnote, paddingHorizontal: 14, paddingVertical: 8, color: colors.foregroundMuted },
  rule: { height: StyleSheet.hairlineWidth, marginHorizontal: 14, marginVertical: 6, backgroundColor: colors.hairline },
  label: typography.label,
  detail: { ...typography.footnote, color: colors.foregroundSoft },
}));
