import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircle';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconHelpCircle from '@tabler/icons-react-native/IconHelpCircle';
import IconPlayerStop from '@tabler/icons-react-native/IconPlayerStop';
import { useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { StillPill } from '@/controls/still-pill';
import { SwapText } from '@/controls/swap-text';
import { Icon, type IconPair } from '@/foundation/icon';
import type { useSecondTap } from '@/foundation/second-tap';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

import { sessionActivity } from '../step-words/session-activity';
import { shortDuration } from '../step-words/short-duration';
import { useElapsed } from '../step-words/use-elapsed';
import { usePaced } from '../step-words/use-paced';
import { planOf, workWords, type CodeSession, type SessionState } from './code-session';
import { useCodeSessionAnswers } from './use-code-sessions';

/** What cards and rows of code sessions are made of. */

export const UNNAMED = 'Code session';

/** The states in which a session works by itself. */
export const UNDER_WAY: ReadonlySet<SessionState> = new Set(['starting', 'working']);

/** The most that the phone's text size enlarges the words. */
export const SESSION_TEXT_SCALE = 1.3;

/** A sentence stays at least so long. */
const PROGRESS_MS = 1100;

const MARK = 14;

/** One that was started, here or there, can be opened in the coding tool. */
export const openableLink = ({ url, state }: CodeSession) => (state === 'asked' || state === 'declined' ? undefined : url);

/** An alert is read to its end, however long it is. */
export function FootText({ text, alert = false }: { text: string; alert?: boolean }) {
  const styles = useSessionCardStyles();
  useAnnounced(alert ? text : undefined, 'urgent');
  return (
    <Text numberOfLines={alert ? undefined : 1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={[styles.foot, alert && styles.alert]}>
      {text}
    </Text>
  );
}

export function HeadTime({ text }: { text: string }) {
  const styles = useSessionCardStyles();
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={styles.time}>
      {text}
    </Text>
  );
}

/** How long a session has worked. It alone is drawn anew every second. */
export function Clock({ session: { state, startedAt, settledAt } }: { session: CodeSession }) {
  const isRunning = UNDER_WAY.has(state) || state === 'waiting';
  const soFar = useElapsed(startedAt, isRunning);
  const inAll = startedAt !== undefined && settledAt !== undefined ? settledAt - startedAt : undefined;
  const elapsed = isRunning ? soFar : inAll;
  if (elapsed === undefined || state === 'asked' || state === 'declined') return null;
  return <HeadTime text={shortDuration(elapsed)} />;
}

const MARKS: Partial<Record<SessionState, IconPair & { ink: 'foreground' | 'danger' | 'foregroundMuted' }>> = {
  waiting: { sf: 'questionmark.circle', fallback: IconHelpCircle, ink: 'foreground' },
  finished: { sf: 'checkmark', fallback: IconCheck, ink: 'foreground' },
  failed: { sf: 'exclamationmark.circle', fallback: IconAlertCircle, ink: 'danger' },
  stopped: { sf: 'stop.circle', fallback: IconPlayerStop, ink: 'foregroundMuted' },
};

/** Marks the state of a session. */
export function Mark({ state }: { state: SessionState }) {
  const { foregroundMuted } = useColors();
  if (UNDER_WAY.has(state)) {
    return (
      <View style={mark.box}>
        <ActivityIndicator aria-hidden size="small" color={foregroundMuted} style={mark.spinner} />
      </View>
    );
  }
  const glyph = MARKS[state];
  return glyph ? <Icon {...glyph} size={MARK} weight={state === 'finished' ? 'semibold' : 'regular'} /> : null;
}

/** What a session is doing now. */
export function Progress({ session: { state, steps = [], note } }: { session: CodeSession }) {
  const styles = useSessionCardStyles();
  const line = usePaced(sessionActivity({ state, steps, note }), PROGRESS_MS);
  return <SwapText phase text={line} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={styles.progress} />;
}

/** How a session stands while it doesn't work, or why it couldn't be started. */
export function footOf({ state, work, error }: CodeSession, refusal?: string): ReactNode {
  if (refusal) return <FootText alert text={refusal} />;
  switch (state) {
    case 'asked':
      return <FootText text="Waiting for you to start it" />;
    case 'waiting':
      return <FootText text="Needs your answer" />;
    case 'finished':
      return <FootText text={workWords(work) ?? 'Finished'} />;
    case 'failed':
      return <FootText alert text={error ?? 'Couldn’t finish'} />;
    case 'stopped':
      return <FootText text="Stopped" />;
    case 'declined':
      return <FootText text="Not started" />;
    case 'starting':
    case 'working':
      return null;
  }
}

const atOnce = (start: () => void) => start();

interface StartProps {
  session: CodeSession;
  /** Shared with what takes the button's place. */
  act?: ReturnType<typeof useSecondTap>;
  onRefused: (words?: string) => void;
}

/** Stays busy after a success, until the session has left its place. */
export function StartButton({ session, act = atOnce, onRefused }: StartProps) {
  const { start } = useCodeSessionAnswers(session);
  const [busy, setBusy] = useState(false);
  const press = async () => {
    setBusy(true);
    onRefused();
    const result = await start();
    if (result.ok) return;
    setBusy(false);
    onRefused(result.message);
  };
  return <StillPill key={planOf(session)} primary label="Start" busy={busy} onPress={() => act(() => void press())} />;
}

export const useSessionCardStyles = createThemedStyles((colors) => {
  const foot = { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.foregroundMuted } as const;
  return {
    foot,
    progress: { ...foot, fontWeight: '500', color: colors.foregroundSoft },
    alert: { color: colors.danger },
    time: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  };
});

const mark = StyleSheet.create({
  box: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center' },
  // The system's small indicator has 20 points.
  spinner: { transform: [{ scale: MARK / 20 }] },
});
