import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircle';
import IconClockCode from '@tabler/icons-react-native/IconClockCode';
import IconGitBranch from '@tabler/icons-react-native/IconGitBranch';
import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import IconLockOpen from '@tabler/icons-react-native/IconLockOpen';
import { useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';

import { backJustNow } from '@/app-state/back-just-now';
import { Fading } from '@/controls/fading';
import { ROW } from '@/controls/list-metrics';
import { Popping } from '@/controls/popping';
import { Icon, type IconPair } from '@/foundation/icon';
import { duration } from '@/foundation/motion';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { usePageShown } from '@/foundation/visibility';
import { useIsThreadOpen } from '@/locked/thread-keys';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

const LOCKED: IconPair = { sf: 'lock.fill', fallback: IconLockFilled };
const UNLOCKED: IconPair = { sf: 'lock.open.fill', fallback: IconLockOpen };
const UNSENT: IconPair = { sf: 'exclamationmark.circle', fallback: IconAlertCircle };
const BRANCHED: IconPair = { sf: 'arrow.triangle.branch', fallback: IconGitBranch };

/** What stands before a thread's title: a lock or a branch, if anything. */
export function LeadingGlyph({ thread: { id, locked, branchedFromThreadId } }: { thread: ThreadSummary }) {
  if (locked) return <LockGlyph threadId={id} />;
  return branchedFromThreadId ? <Glyph icon={BRANCHED} /> : null;
}

const LockGlyph = ({ threadId }: { threadId: string }) => (
  <Glyph icon={useIsThreadOpen(threadId) ? UNLOCKED : LOCKED} />
);

function Glyph({ icon }: { icon: IconPair }) {
  const styles = useStyles();
  return (
    <View style={[styles.mark, styles.before]}>
      <Icon {...icon} size={ROW.glyph} weight="medium" ink="foregroundMuted" />
    </View>
  );
}

/** Says that code sessions of the thread wait for the person, and how many. */
export function CodeClock({ count }: { count: number }) {
  const styles = useStyles();
  const { foregroundMuted } = useColors();
  return (
    <View style={[styles.mark, styles.after, styles.clock]}>
      {count > 1 && <Text style={styles.count}>{count}</Text>}
      <IconClockCode size={17} strokeWidth={1.8} color={foregroundMuted} />
    </View>
  );
}

/** Says that words of the thread have not been sent. */
export function UnsentMark() {
  const styles = useStyles();
  return (
    <View style={[styles.mark, styles.after]}>
      <Icon {...UNSENT} size={ROW.glyph} weight="semibold" ink="foregroundMuted" />
    </View>
  );
}

type Status = 'running' | 'unseen';

/** In milliseconds: the dot waits until the spinner has gone and the end of the reply has been seen. */
const DOT_AFTER_REPLY = 900;
const FADE = { duration: duration.fast };

/** A spinner while a reply is being written, and a dot for one that nobody has seen yet. */
export function RowStatus({ running, unseen }: { running: boolean; unseen: boolean }) {
  const styles = useStyles();
  const status: Status | null = running ? 'running' : unseen ? 'unseen' : null;
  const [{ current, former, isAwaited }, setShown] = useState<Shown>({
    current: status,
    former: undefined,
    isAwaited: false,
  });
  if (status !== current) {
    // Whatever ended while the app was away is no news anymore.
    setShown({ current: status, former: current, isAwaited: current === 'running' && !backJustNow.get() });
  }
  if (!status && !former) return null;

  // The marks that a row is first drawn with are simply there.
  const isFirst = former === undefined;
  return (
    <View>
      {status === 'running' && (
        <Fading key="running" to={1} timing={FADE} still={isFirst} style={styles.status}>
          <ReplySpinner />
        </Fading>
      )}
      {status === 'unseen' && (
        <Popping key="unseen" pops={!isFirst} delay={isAwaited ? DOT_AFTER_REPLY : 0} style={styles.status}>
          <View style={styles.dot} />
        </Popping>
      )}
      {former && (
        <Fading key={`former ${former}`} to={0} timing={FADE} style={[styles.status, styles.former]}>
          {former === 'running' ? <Spinner turns={false} /> : <View style={styles.dot} />}
        </Fading>
      )}
    </View>
  );
}

interface Shown {
  current: Status | null;
  /** What it has taken the place of. Undefined until anything has changed. */
  former: Status | null | undefined;
  /** The end of a reply has been watched. */
  isAwaited: boolean;
}

const ReplySpinner = () => <Spinner label="Replying" turns={usePageShown()} />;

function Spinner({ label, turns }: { label?: string; turns: boolean }) {
  const { foregroundMuted } = useColors();
  return (
    <ActivityIndicator
      aria-label={label}
      aria-hidden={label === undefined}
      size="small"
      color={foregroundMuted}
      animating={turns}
      hidesWhenStopped={false}
    />
  );
}

const useStyles = createThemedStyles((colors) => ({
  /** As high as the title's first line. */
  mark: { height: ROW.titleLine, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  before: { marginRight: spacing.sm },
  after: { marginLeft: spacing.sm },
  clock: { gap: 2 },
  count: {
    fontSize: 11,
    lineHeight: 13,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: colors.foregroundMuted,
  },
  status: {
    width: ROW.status,
    height: ROW.titleLine,
    marginLeft: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
  },
  former: { position: 'absolute', top: 0, right: 0 },
  dot: { width: ROW.dot, height: ROW.dot, borderRadius: ROW.dot / 2, backgroundColor: colors.foreground },
}));
