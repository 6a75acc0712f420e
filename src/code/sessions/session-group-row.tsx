import { memo, useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { chosenState } from '@/controls/chosen-state';
import { Collapsible } from '@/controls/collapsible';
import { hold, tap } from '@/foundation/haptics';
import { useSecondTap } from '@/foundation/second-tap';
import { createThemedStyles } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';

import type { FollowedSession } from './code-session';
import type { SessionPhase } from './code-session-card';
import { openSession } from './open-session';
import { sessionLabel } from './session-label';
import {
  Clock,
  FootText,
  footOf,
  Mark,
  openableLink,
  Progress,
  SESSION_TEXT_SCALE,
  StartButton,
  UNDER_WAY,
  UNNAMED,
} from './session-pieces';
import { SESSION_FACE, useSessionFace } from './use-session-face';

interface Props {
  phase: SessionPhase;
  session: FollowedSession;
  /** The next message goes to it. */
  targeted: boolean;
  onTarget?: (taskId: string, label: string) => void;
}

const OPEN_WORDS = 'Open in Dovra Code';

/** One code session of several. */
export const SessionGroupRow = memo(function SessionGroupRow({ phase, session, targeted, onTarget }: Props) {
  const styles = useStyles();
  const face = useSessionFace(session);
  const [refusal, setRefusal] = useState<string>();
  const title = session?.title || phase.title || UNNAMED;
  const label = sessionLabel({ title, project: session?.project });

  const link = session ? openableLink(session) : undefined;
  const open = link === undefined ? undefined : () => openSession(link);
  const target = session && onTarget ? () => onTarget(session.id, label) : undefined;
  const act = target ?? open;
  const openByHolding = target && open;
  // The second tap of two would take the choice back.
  const press = useSecondTap(targeted ? 'leave' : 'choose');
  const hint = target
    ? targeted
      ? 'Sends your next message to the chat instead'
      : 'Sends your next message to this session'
    : open && OPEN_WORDS;

  const isAsked = session?.state === 'asked';
  return (
    <View>
      <Pressable
        role="button"
        {...chosenState(targeted)}
        aria-disabled={!act}
        aria-label={session?.computer ? `${label}, on ${session.computer.name}` : label}
        accessibilityHint={hint}
        accessibilityActions={openByHolding && [{ name: 'longpress', label: OPEN_WORDS }]}
        onAccessibilityAction={({ nativeEvent }) => {
          if (nativeEvent.actionName === 'longpress') openByHolding?.();
        }}
        disabled={!act}
        onPress={() =>
          press(() => {
            tap();
            act?.();
          })
        }
        {...(openByHolding &&
          menuRequest(() => {
            hold();
            openByHolding();
          }))}
        style={({ pressed }) => [styles.row, (targeted || pressed) && styles.lit]}
      >
        {face ?? <View style={styles.well} />}
        <View style={styles.words}>
          <Text numberOfLines={1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={styles.title}>
            {title}
          </Text>
          <View style={styles.detail}>
            {session?.project && (
              <>
                <Text numberOfLines={1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={[styles.muted, styles.project]}>
                  {session.project}
                </Text>
                <Text maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={styles.muted}>
                  ·
                </Text>
              </>
            )}
            <Foot session={session} refusal={isAsked ? refusal : undefined} />
          </View>
        </View>
        {session && (
          <>
            <Clock session={session} />
            <Mark state={session.state} />
          </>
        )}
      </Pressable>
      <Collapsible open={isAsked}>
        <View style={styles.start}>{session && <StartButton session={session} onRefused={setRefusal} />}</View>
      </Collapsible>
    </View>
  );
});

function Foot({ session, refusal }: { session: FollowedSession; refusal?: string }) {
  if (session === undefined) return null;
  if (session === null) return <FootText text="No longer followed" />;
  return UNDER_WAY.has(session.state) ? <Progress session={session} /> : footOf(session, refusal);
}

const useStyles = createThemedStyles((colors) => ({
  row: { minHeight: 54, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 8, borderRadius: 12 },
  lit: { backgroundColor: colors.hover },
  well: { width: SESSION_FACE, height: SESSION_FACE, borderRadius: 8, backgroundColor: colors.hover },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, color: colors.foreground },
  detail: { flexDirection: 'row', gap: 4, minHeight: 18 },
  muted: { fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
  project: { flexShrink: 1, maxWidth: '50%' },
  start: { alignItems: 'flex-end', paddingHorizontal: 8, paddingBottom: 8 },
}));
