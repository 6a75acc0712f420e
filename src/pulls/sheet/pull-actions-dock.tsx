/*
 * Lays a dock over the foot of the summary, with one main button and, where there is more to
 * choose, a button that unfolds the options. pullActions decides what is offered, from the detail
 * that was read and the merge method picked here. Both the main button and the option rows go
 * through the same confirm step, which asks first, then sends the request, and refreshes if it did
 * not succeed.
 */
import IconGitMerge from '@tabler/icons-react-native/IconGitMerge';
import { useRef, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { agreesTo } from '@/controls/agrees-to';
import { GlassSurface } from '@/controls/glass-surface';
import { useSheetFoot } from '@/controls/sheet/sheet-foot';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { useModalView } from '@/platform/modal-view';
import { useBackInSheet } from '@/platform/sheet-back';

import type { MergeMethod } from '../records/allowed';
import { branchesOf, prCalls } from '../records/calls';
import type { PullDetail } from '../records/detail';
import type { PullState } from '../state/use-pull';
import { OptionsBackdrop, OptionsButton, OptionsSheet } from './action-options';
import { BUTTON, GAP, RADIUS, useOptionsMotion } from './options-motion';
import { pullActions, type PullAction } from './pull-actions';

/**
 * Compared with the name of the pending call, to show the spinner while an action runs. Other
 * pending calls disable the button without a spinner.
 */
const RUNS = 'pullRequests.runAction';

interface PullActionsProps {
  pull: PullState;
  pr: PullDetail;
}

/** What can be done to the pull request, over the foot of its summary. */
export function PullActions({ pull, pr }: PullActionsProps) {
  const styles = useStyles();
  const foot = useSheetFoot();
  // Undefined until a method is picked, in which case the first allowed one counts. A pick that is
  // no longer allowed is ignored by pullActions, so it needn't be cleared here.
  const [chosen, setChosen] = useState<MergeMethod>();
  const choices = pullActions(pr, chosen);
  const { methods, method, primary, others } = choices;
  // One method and no other action leave nothing to unfold. The same condition decides below
  // whether the options button is drawn.
  const options = useOptionsMotion(methods.length > 1 || others.length > 0, method !== undefined);
  useBackInSheet(options.open, options.close);
  const dock = useRef<View>(null);
  useModalView(dock, options.open);
  // Must stay below the hooks: a pull request can lose its last action between two renders, for
  // instance by being merged, and the hooks have to run in the same order each time.
  if (!primary) return null;

  // An error that still stands counts as busy too, so nothing new can be started on top of it.
  const isBusy = pull.pending !== '' || pull.error !== '' || pull.refreshing;
  const confirm = async (action: PullAction) => {
    // Checked here as well as on the button, because the actions from the options sheet arrive by
    // this way too.
    if (isBusy || action.blocked) return;
    options.close();
    // Declining the question ends it here, with the options already closed and nothing sent.
    if (!(await agrees(pr, action))) return;
    // As it was on the screen at the question: what was pushed since has not been read.
    const request = prCalls.run(pull.ref, action.action, pr, action);
    // Most are refused as something has changed that isn't on the screen yet.
    if (!(await pull.run(request, 'Couldn’t update this pull request'))) pull.refresh();
  };

  return (
    <View
      ref={dock}
      accessibilityViewIsModal={options.open}
      onAccessibilityEscape={options.open ? options.close : undefined}
      style={styles.dock}
    >
      {options.present && <OptionsBackdrop motion={options} />}
      <View style={[styles.content, { paddingBottom: 12 + foot }]}>
        {options.present && (
          <OptionsSheet
            motion={options}
            choices={choices}
            busy={isBusy}
            onMethod={(picked) => {
              setChosen(picked);
              options.close();
            }}
            onAction={(action) => void confirm(action)}
          />
        )}
        <View style={styles.buttons}>
          <PrimaryButton action={primary} busy={isBusy} runs={pull.pending === RUNS} onPress={() => void confirm(primary)} />
          {(methods.length > 1 || others.length > 0) && <OptionsButton motion={options} hasMethod={method !== undefined} />}
        </View>
      </View>
    </View>
  );
}

/**
 * Resolves to whether the person agreed. Only merging and auto-merge carry a method, so only they
 * name the branches; closing shows just the repository and number.
 */
function agrees({ repository, number, head, base }: PullDetail, action: PullAction): Promise<boolean> {
  const { label, method, detail } = action;
  // This is the update method, not the merge method: updating by rebase rewrites the history of
  // the head branch, whereas “Rebase and merge” is asked about like any other merge.
  const isDestructive = action.action === 'close' || action.updateMethod === 'rebase';
  const message = [`${repository} #${number}`, method && branchesOf({ head, base }), detail].filter(Boolean).join('\n');
  return agreesTo(label, `${label}?`, message, { isDestructive });
}

interface PrimaryButtonProps {
  action: PullAction;
  busy: boolean;
  /** An action is under way, whichever it is. */
  runs: boolean;
  onPress: () => void;
}

/**
 * Fills the width that the options button leaves. Busy or blocked, it takes no presses and its
 * label fades; the spinner takes the place of the merge icon.
 */
function PrimaryButton({ action: { action, label, blocked = false }, busy, runs, onPress }: PrimaryButtonProps) {
  const styles = useStyles();
  const colors = useColors();
  // Closing, converting to a draft and blocked actions stay without the primary tint. Ink follows
  // from this, as the light-on-primary colour belongs on the tinted surface alone.
  const isTinted = action !== 'close' && action !== 'draft' && !blocked;
  const ink = action === 'close' ? colors.danger : isTinted ? colors.primaryForeground : colors.foreground;
  const isOff = busy || blocked;
  return (
    <GlassSurface
      radius={RADIUS}
      interactive
      tint={isTinted ? colors.primaryGlass : undefined}
      fallback={isTinted ? colors.primary : undefined}
      style={styles.primary}
    >
      <Pressable role="button" aria-label={label} aria-busy={runs} disabled={isOff} onPress={onPress} style={styles.face}>
        {runs ? (
          <ActivityIndicator aria-hidden size="small" color={ink} />
        ) : (
          action === 'merge' && <Icon sf="arrow.triangle.merge" fallback={IconGitMerge} size={19} color={ink} />
        )}
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.label, { color: ink }, isOff && styles.off]}>
          {label}
        </Text>
      </Pressable>
    </GlassSurface>
  );
}

/**
 * The dock covers its whole parent, so box-none on it and its containers lets touches outside the
 * buttons through to the summary beneath.
 */
const useStyles = createThemedStyles(() => ({
  dock: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  content: { flex: 1, justifyContent: 'flex-end', paddingHorizontal: 16, gap: GAP, pointerEvents: 'box-none' },
  buttons: { flexDirection: 'row', gap: 10, pointerEvents: 'box-none' },
  primary: { flex: 1, minWidth: 0, height: BUTTON },
  face: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingHorizontal: 16 },
  label: { ...typography.button, flexShrink: 1 },
  off: { opacity: 0.55 },
}));
