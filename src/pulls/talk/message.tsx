/*
 * Draws one message in a pull request's conversation, from avatar and header down to prose,
 * reaction chips and a folding panel of actions. Everything it shows comes from its props; the
 * only state it keeps is whether the panel is open. A press on a chip and a press in the panel's
 * reaction grid both end in the one `react` handler, which hands a call to `pull.run`. Quoting and
 * entering the thread are left to the callbacks of whoever renders the message.
 */
import IconArrowBackUp from '@tabler/icons-react-native/IconArrowBackUp';
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import IconDots from '@tabler/icons-react-native/IconDots';
import { memo, useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { Collapsible } from '@/controls/collapsible';
import { Icon, type IconPair } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { timeOf } from '@/foundation/thread-dates';

import { prCalls } from '../records/calls';
import type { PullDetail } from '../records/detail';
import type { MessageRecord, ReactionKind, Verdict } from '../records/message-record';
import type { ReviewThread } from '../records/review-thread';
import type { PullState } from '../state/use-pull';
import { PullProse } from './pull-prose';
import { ReactionButtons, ReactionChip } from './reactions';
import { ThreadFooter } from './thread-footer';

/**
 * As a `Record` over `Verdict`, this fails to type-check when a verdict is added without its
 * words.
 */
const VERDICTS: Record<Verdict, string> = {
  approved: 'Approved',
  'changes-requested': 'Requested changes',
  dismissed: 'Review dismissed',
};

/**
 * `memo` compares these shallowly, so a parent that passes a fresh `quote` or `onThread` function
 * on each render has the message drawn anew each time.
 */
interface Props {
  message: MessageRecord;
  /** Goes on where its author's message above it ends. */
  grouped: boolean;
  pull: PullState;
  /**
   * Read here just for `allowed`, which decides on reactions and on the footer's wording.
   */
  detail: PullDetail;
  /** The thread whose place in the code stands with this message. */
  thread?: ReviewThread;
  /**
   * The footer needs both this and `thread`; with `thread` alone only the place in the code is
   * shown.
   */
  onThread?: () => void;
  /**
   * Left out, the panel has no Quote button.
   */
  quote?: () => void;
}

/** One message of a pull request's conversation. */
export const Message = memo(function Message({ message, grouped, pull, detail, thread, onThread, quote }: Props) {
  const styles = useStyles();
  const [isOpen, setIsOpen] = useState(false);
  const { author, at, body, verdict, edited, reactions, url } = message;
  // Stands in for a missing author both in the header and in the spoken label of the toggle.
  const name = author?.login ?? 'Unknown';
  // Reviews have a permission of their own; every other kind of message goes by `react`.
  const mayReact = message.kind === 'review' ? detail.allowed.reactToReview : detail.allowed.react;
  // Any pending text, whatever it says, disables chips and reaction buttons alike. Quote and the
  // link stay usable.
  const isBusy = pull.pending !== '';

  // Toggles the person's own reaction. With `{ kind: 'heart', mine: true }` in the list it asks
  // for `false`, which takes the heart back; when only others gave a heart, or nobody did, it asks
  // for `true`.
  const react = (kind: ReactionKind) => {
    setIsOpen(false);
    const isMine = reactions.some((reaction) => reaction.kind === kind && reaction.mine);
    // Nothing here waits for the outcome. The chips go on showing `reactions` from the props until
    // new ones come in.
    void pull.run(prCalls.react(pull.ref, message.id, kind, !isMine), 'Couldn’t change this reaction');
  };
  // Made once and put in one of two spots: at the end of the header, or in the left column when
  // the message is grouped and has no header. With no reaction allowed, no quote and no address
  // the panel would be empty, so there is no button either.
  const toggle = (mayReact || quote || url) && (
    <Pressable
      role="button"
      aria-label={`Actions for ${name}’s message`}
      aria-expanded={isOpen}
      hitSlop={6}
      onPress={() => setIsOpen(!isOpen)}
    >
      <Icon sf="ellipsis" fallback={IconDots} size={17} ink={isOpen ? 'foreground' : 'foregroundMuted'} />
    </Pressable>
  );

  // A grouped message drops avatar, name and time, and its top margin shrinks from 14 to 2, so
  // that it reads as one with the message above. A time of 0 counts as unknown and is not drawn.
  return (
    <View style={[styles.message, grouped && styles.grouped]}>
      <View style={styles.lead}>{grouped ? toggle : <Avatar actor={author} size={36} />}</View>
      <View style={styles.main}>
        {!grouped && (
          <View style={styles.header}>
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            {author?.bot && <Text style={styles.bot}>Bot</Text>}
            {at !== 0 && <Text style={styles.time}>{timeOf(at)}</Text>}
            <View style={styles.toggle}>{toggle}</View>
          </View>
        )}
        {thread && (
          <Text selectable style={styles.place}>
            {placeOf(thread)}
          </Text>
        )}
        {verdict && <Text style={styles.verdict}>{VERDICTS[verdict]}</Text>}
        {body ? <PullProse text={body} /> : null}
        {(edited || reactions.length > 0) && (
          <View style={styles.chips}>
            {edited && <Text style={styles.muted}>Edited</Text>}
            {reactions.map((reaction) => (
              <ReactionChip
                key={reaction.kind}
                reaction={reaction}
                disabled={!mayReact || isBusy}
                onPress={() => react(reaction.kind)}
              />
            ))}
          </View>
        )}
        <Collapsible open={isOpen}>
          <View style={styles.panel}>
            {mayReact && <ReactionButtons disabled={isBusy} onPress={react} />}
            {(quote || url) && (
              <View style={styles.actions}>
                {quote && (
                  <Action
                    icon={QUOTE}
                    label="Quote"
                    onPress={() => {
                      // Quoting folds the panel away first, whereas opening the link leaves it as
                      // it is.
                      setIsOpen(false);
                      quote();
                    }}
                  />
                )}
                {url && <Action icon={HOST} label="Open on host" onPress={() => openLink(url)} />}
              </View>
            )}
          </View>
        </Collapsible>
        {onThread && thread && <ThreadFooter thread={thread} canReply={detail.allowed.reply} onPress={onThread} />}
      </View>
    </View>
  );
});

/**
 * Read only while `Message` renders, when the module has run to its end, so these can stand below
 * it.
 */
const QUOTE: IconPair = { sf: 'arrowshape.turn.up.left', fallback: IconArrowBackUp };
const HOST: IconPair = { sf: 'arrow.up.right', fallback: IconArrowUpRight };

function placeOf({ path, line, outdated, resolved }: ReviewThread): string {
  const place = path ? (line ? `${path}#${line}` : path) : 'Review thread';
  // Flags that don't apply are `false` here and must be filtered out, or they would be joined in
  // as words.
  return [place, outdated && 'Outdated', resolved && 'Resolved'].filter(Boolean).join(' · ');
}

function Action({ icon, label, onPress }: { icon: IconPair; label: string; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="button" onPress={onPress} style={styles.action}>
      <Icon {...icon} size={15} ink="foregroundSoft" />
      <Text style={styles.actionWord}>{label}</Text>
    </Pressable>
  );
}

/**
 * `lead` is as wide as the 36 point avatar, so the text of grouped and ungrouped messages lines
 * up. `minWidth: 0` lets the main column shrink below its content's width. In the header the name
 * gives way and is cut to one line, while the time keeps its width.
 */
const useStyles = createThemedStyles((colors) => ({
  message: { flexDirection: 'row', gap: 10, marginTop: 14 },
  grouped: { marginTop: 2 },
  lead: { width: 36, alignItems: 'center', paddingTop: 2 },
  main: { flex: 1, minWidth: 0, gap: 6 },
  header: { minHeight: 22, flexDirection: 'row', alignItems: 'center', gap: 7 },
  name: { fontSize: 16, fontWeight: '700', flexShrink: 1, color: colors.foreground },
  bot: {
    ...typography.caption,
    paddingHorizontal: 6,
    borderRadius: 6,
    overflow: 'hidden',
    color: colors.foregroundSoft,
    backgroundColor: colors.secondary,
  },
  toggle: { marginLeft: 'auto' },
  muted: { ...typography.caption, color: colors.foregroundMuted },
  time: { ...typography.caption, flexShrink: 0, color: colors.foregroundMuted },
  place: { ...typography.footnote, color: colors.foregroundSoft },
  verdict: { ...typography.label, color: colors.foreground },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  panel: { borderRadius: 16, padding: 6, backgroundColor: colors.sheetCard },
  actions: { flexDirection: 'row', flexWrap: 'wrap' },
  action: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 7, paddingHorizontal: 12 },
  actionWord: { ...typography.label, color: colors.foreground },
}));
