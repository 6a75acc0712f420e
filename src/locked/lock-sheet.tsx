import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useLooseWords } from '@/app-state/loose-words';
import { SheetBox } from '@/controls/sheet/sheet-box';
import { SheetScroll } from '@/controls/sheet/sheet-scroll';
import { UpdateActions } from '@/controls/sheet/update-actions';
import { duration } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { SHEET_WIDTH } from './lock-parts';
import { DoneStep, IntroStep, KeyStep, PasswordStep } from './lock-steps';
import { DONE, INTRO, KEY, PASSWORD } from './lock-words';
import type { LockSetup, LockStep } from './use-lock-setup';

const RISE = 6;
const COMING = { duration: duration.base, easing: Easing.out(Easing.cubic) };

/** Fades and rises into its place. An entering motion would take it out of a browser's sheet, which then shrinks. */
function Step({ still, children }: { still: boolean; children: ReactNode }) {
  const there = useSharedValue(still ? 1 : 0);
  useEffect(() => there.set(withTiming(1, COMING)), [there]);
  const coming = useAnimatedStyle(() => ({
    opacity: there.get(),
    transform: [{ translateY: RISE * (1 - there.get()) }],
  }));
  return <Animated.View style={[styles.step, coming]}>{children}</Animated.View>;
}

/** The steps in which a thread is locked, one at a time. */
export function LockSheet({ setup }: { setup: LockSetup }) {
  const insets = useSafeAreaInsets();
  const colors = useColors();
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  useLooseWords(password !== '');
  const [firstStep] = useState(setup.step);
  const [hasMoved, setHasMoved] = useState(false);
  if (!hasMoved && setup.step !== firstStep) setHasMoved(true);

  const lock = async () => {
    if (!(await setup.lock(password, confirmation))) return;
    setPassword('');
    setConfirmation('');
  };

  const { step } = setup;
  const contents: Record<LockStep, () => ReactNode> = {
    intro: () => <IntroStep />,
    password: () => (
      <PasswordStep
        setup={setup}
        password={password}
        confirmation={confirmation}
        onPassword={setPassword}
        onConfirmation={setConfirmation}
        onLock={() => void lock()}
      />
    ),
    key: () => <KeyStep setup={setup} />,
    done: () => <DoneStep />,
  };

  return (
    <SheetBox>
      <SheetScroll
        shows={step}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.sheet, { paddingBottom: insets.bottom + spacing.lg }]}
      >
        <Step key={step} still={!hasMoved}>
          {contents[step]()}
        </Step>
        <View style={styles.actions}>
          <UpdateActions {...actionsOf(setup, () => void lock())} fill={colors.primary} ink={colors.primaryForeground} />
        </View>
      </SheetScroll>
    </SheetBox>
  );
}

const nothing = () => {};

function actionsOf({ step, busy, waits, saved, ...setup }: LockSetup, lock: () => void) {
  const rest = { busy: false, decline: null, onDecline: nothing, declineRoom: false };
  switch (step) {
    case 'intro':
      return { ...rest, action: INTRO.action, onAction: setup.toPassword, decline: 'Not now', onDecline: setup.close };
    case 'password':
      return {
        action: PASSWORD.action,
        onAction: lock,
        busy,
        decline: !busy ? 'Back' : waits ? 'Close' : null,
        onDecline: busy ? setup.close : setup.toIntro,
        declineRoom: true,
      };
    case 'key':
      return { ...rest, action: saved ? KEY.action : KEY.blocked, onAction: setup.toDone, disabled: !saved };
    case 'done':
      return { ...rest, action: DONE.action, onAction: setup.close };
  }
}

const styles = StyleSheet.create({
  sheet: { alignSelf: 'center', width: '100%', maxWidth: SHEET_WIDTH, paddingTop: spacing.xxl, paddingHorizontal: spacing.xl, gap: spacing.xl },
  step: { gap: spacing.xl },
  actions: { alignSelf: 'stretch' },
});
