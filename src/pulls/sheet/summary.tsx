/*
 * Draws the summary of a pull request as a scrolling column, with a dock of actions that does not
 * scroll along. `Summary` takes what was read from `detail` and what is going on from `pull`, and
 * hands both to the dock. It keeps no state of its own: pulling down and retrying both call
 * `pull.refresh`, and a pressed tab link calls `open`, which leaves the switch to the parent.
 * Checks, reviewers and labels are left out when empty, whereas an empty description says so.
 */
import IconFileDiff from '@tabler/icons-react-native/IconFileDiff';
import IconMessages from '@tabler/icons-react-native/IconMessages';
import { Pressable, ScrollView, Text, View } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { GlassSurface } from '@/controls/glass-surface';
import { Notice } from '@/controls/notice';
import { useSheetFoot } from '@/controls/sheet/sheet-foot';
import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { formatAge } from '@/foundation/time-words';
import { RefreshControl } from '@/platform/refresh-control';
import { focusRoom } from '@/platform/styles';

import { LineCounts } from '../line-counts';
import type { PullDetail } from '../records/detail';
import { commentCount } from '../state/conversation';
import type { PullState } from '../state/use-pull';
import { PullProse } from '../talk/pull-prose';
import { CheckList } from './check-list';
import { PullActions } from './pull-actions-dock';
import { SummaryChips } from './summary-chips';
import type { PullTab } from './tabs';

/** The room that the actions take at the foot. */
const DOCK = 98;
/**
 * Smaller than `DOCK` by 30: focused controls and the scroll bar keep clear of this much, while
 * the content is padded by the full 98, so its end comes to rest a little higher. With a foot of
 * 20 that makes 88 and 118.
 */
const DOCK_BUTTONS = 68;

interface SummaryProps {
  pull: PullState;
  detail: PullDetail;
  open: (tab: PullTab) => void;
}

/**
 * The reading that follows an action sets `refreshing` while `pending` still names the action, so
 * the spinner is held back then. The error stays set until a reading succeeds, so during a retry
 * the notice keeps its place and merely loses its text. A body of nothing but white space counts
 * as no description.
 */
export function Summary({ pull, detail, open }: SummaryProps) {
  const styles = useStyles();
  const colors = useColors();
  const foot = useSheetFoot();
  const { error, activity, refreshing, pending, refresh } = pull;
  const { title, files, added, removed, checks, headSha, body, reviewers, labels } = detail;
  // Undefined until the activity has been read, so that the link shows no number instead of a
  // false zero. Replies that are not loaded yet count as well: a thread with 1 message and 3 more
  // gives "4", or "4+" where `truncated` is set. A conversation without comments gives "0".
  const comments = activity && `${commentCount(activity.entries)}${activity.truncated ? '+' : ''}`;
  return (
    <View style={styles.tab}>
      <ScrollView
        scrollsChildToFocus={false}
        style={[styles.tab, focusRoom(0, DOCK_BUTTONS + foot)]}
        contentContainerStyle={[styles.content, { paddingBottom: DOCK + foot }]}
        scrollIndicatorInsets={{ bottom: DOCK_BUTTONS + foot }}
        refreshControl={
          <RefreshControl
            refreshing={refreshing && !pending}
            onRefresh={refresh}
            tintColor={colors.foreground}
            colors={[colors.foreground]}
            progressBackgroundColor={colors.sheetCard}
          />
        }
      >
        {error ? <Notice text={refreshing ? undefined : error} retry={refresh} /> : null}
        <Text selectable role="heading" style={styles.title}>
          {title}
        </Text>
        <AuthorLine detail={detail} />
        <SummaryChips detail={detail} />
        <View style={styles.tabs}>
          <TabLink icon={COMMENTS} label="Comments" count={comments} onPress={() => open('comments')} />
          <TabLink icon={FILES} label="Files" count={`${files}`} onPress={() => open('files')} />
        </View>
        <LineCounts added={added} removed={removed} size={15} />
        {checks.length > 0 && <CheckList checks={checks} sha={headSha} />}
        <GlassSurface radius={radius.panel} style={styles.description}>
          {body.trim() ? <PullProse text={body} /> : <Text style={styles.none}>No description.</Text>}
        </GlassSurface>
        {(reviewers.length > 0 || labels.length > 0) && (
          <View>
            {reviewers.length > 0 && (
              <Text style={styles.people}>{`Reviewers · ${reviewers.map(({ login }) => login).join(', ')}`}</Text>
            )}
            {labels.length > 0 && (
              <Text style={styles.people}>{`Labels · ${labels.map(({ name }) => name).join(', ')}`}</Text>
            )}
          </View>
        )}
      </ScrollView>
      <PullActions pull={pull} pr={detail} />
    </View>
  );
}

/**
 * Declared below `Summary`, which is fine because it is read at rendering, after the whole module
 * has run. `sf` names an SF Symbol and `fallback` is a Tabler component.
 */
const COMMENTS: IconPair = { sf: 'bubble.left.and.bubble.right', fallback: IconMessages };
const FILES: IconPair = { sf: 'doc.text.magnifyingglass', fallback: IconFileDiff };

/**
 * Stands between the author and the branches: an open one reads "ann wants to merge fix into
 * main", a closed one "ann proposed fix into main". A state without an entry here would print
 * "undefined".
 */
const VERBS = { merged: 'merged', closed: 'proposed', open: 'wants to merge' } as const;

/**
 * Without an author the name reads "Unknown", and without a creation time the age is left out
 * together with its dot. The no-break spaces keep that dot on one line with the branch before it
 * and the age after it.
 */
function AuthorLine({ detail: { author, state, head, base, createdAt } }: { detail: PullDetail }) {
  const styles = useStyles();
  return (
    <View style={styles.author}>
      <Avatar actor={author} size={24} />
      <Text style={styles.line}>
        <Text style={styles.login}>{author?.login ?? 'Unknown'}</Text>
        {` ${VERBS[state]} `}
        <Text style={styles.branch}>{head}</Text>
        {' into '}
        <Text style={styles.branch}>{base}</Text>
        {createdAt ? `\u00a0·\u00a0${formatAge(createdAt)}` : null}
      </Text>
    </View>
  );
}

interface TabLinkProps {
  icon: IconPair;
  label: string;
  /**
   * Undefined hides the number, while the string "0" is shown.
   */
  count?: string;
  onPress: () => void;
}

/**
 * The label for screen readers joins what there is: "Files, 3", or just "Comments" while the count
 * is unknown. A long label is cut to one line and shrinks, so the count beside it keeps its width.
 * The radius of 24 is half the least height of 48, which rounds the ends fully, and `linkFace`
 * repeats it so that the pressed color follows the same shape.
 */
function TabLink({ icon, label, count, onPress }: TabLinkProps) {
  const styles = useStyles();
  return (
    <GlassSurface radius={24} interactive style={styles.link}>
      <Pressable
        role="button"
        aria-label={[label, count].filter(Boolean).join(', ')}
        onPress={onPress}
        style={({ pressed }) => [styles.linkFace, pressed && styles.pressed]}
      >
        <Icon {...icon} size={18} ink="foreground" />
        <Text numberOfLines={1} style={styles.linkLabel}>
          {label}
        </Text>
        {count !== undefined && <Text style={styles.linkCount}>{count}</Text>}
      </Pressable>
    </GlassSurface>
  );
}

const useStyles = createThemedStyles((colors) => ({
  tab: { flex: 1 },
  content: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm, gap: spacing.lg },
  title: { fontSize: 24, lineHeight: 30, fontWeight: '700', color: colors.foreground },
  author: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  line: { ...typography.subtitle, flex: 1, minWidth: 0, color: colors.foregroundSoft },
  login: { fontWeight: '600', color: colors.foreground },
  branch: { fontWeight: '500' },
  tabs: { flexDirection: 'row', gap: 10 },
  link: { flex: 1, minWidth: 0 },
  linkFace: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 8,
    borderRadius: 24,
  },
  pressed: { backgroundColor: colors.hover },
  linkLabel: { ...typography.label, flexShrink: 1, color: colors.foreground },
  linkCount: { ...typography.label, fontVariant: ['tabular-nums'], color: colors.foregroundSoft },
  description: { padding: spacing.lg, borderRadius: radius.panel },
  none: { ...typography.subtitle, color: colors.foregroundSoft },
  people: { ...typography.footnote, color: colors.foregroundSoft },
}));
