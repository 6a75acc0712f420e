/*
 * Sums up a thread below its first message: a few faces, the number of replies and the age of the
 * last one, all in a single button. It computes everything from the thread it is given and leaves
 * the opening to `onPress`.
 */
import { Pressable, Text } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { counted } from '@/foundation/counted';
import { createThemedStyles } from '@/foundation/theme/theme';
import { formatAge } from '@/foundation/time-words';
import { typography } from '@/foundation/theme/tokens';

import type { Actor } from '../records/actor';
import type { ReviewThread } from '../records/review-thread';

const MOST_FACES = 3;

interface Props {
  thread: ReviewThread;
  /**
   * Changes only the words shown when there are no replies; the button works either way.
   */
  canReply: boolean;
  onPress: () => void;
}

/** How a thread goes on after its first message, and the way into it. */
export function ThreadFooter({ thread: { messages, more }, canReply, onPress }: Props) {
  const styles = useStyles();
  const replies = messages.slice(1);
  // `more` counts on top of the messages at hand: 4 messages and a `more` of 10 make 3 + 10 = 13
  // replies.
  const count = replies.length + more;
  // Undefined when no reply is at hand, even if `more` is above 0; then the count stands without
  // an age.
  const last = replies.at(-1)?.at;
  const age = last ? `Last reply ${formatAge(last)}` : '';
  const words = count > 0 ? counted(count, 'reply', 'replies') : canReply ? 'Reply in thread' : 'View thread';
  return (
    <Pressable role="button" aria-label={[words, age].filter(Boolean).join(', ')} onPress={onPress} style={styles.footer}>
      {repliersOf(replies.map(({ author }) => author)).map((actor) => (
        <Avatar key={actor?.login ?? ''} actor={actor} size={21} />
      ))}
      <Text style={styles.words}>{words}</Text>
      {age ? <Text style={styles.age}>{age}</Text> : null}
    </Pressable>
  );
}

/** Who replied, the first ones first. Those without a name count as one. */
function repliersOf(authors: readonly (Actor | null)[]): (Actor | null)[] {
  // A `Map` keeps a key at its first place, so ann, bob, ann gives ann, bob. Missing authors share
  // the key `undefined`.
  const byLogin = new Map(authors.map((author) => [author?.login, author]));
  return [...byLogin.values()].slice(0, MOST_FACES);
}

const useStyles = createThemedStyles((colors) => ({
  footer: { minHeight: 34, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, alignSelf: 'flex-start' },
  words: { ...typography.footnote, fontWeight: '600', color: colors.primary },
  age: { ...typography.footnote, color: colors.foregroundMuted },
}));
