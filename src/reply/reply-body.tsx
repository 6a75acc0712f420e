import { memo, useState } from 'react';
import { Text, View } from 'react-native';

import type { AssistantMessage } from '@/chat/message';
import { PhaseText } from '@/controls/phase-text';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { FadePace } from '@/prose/fade-clock';
import { Prose } from '@/prose/reply-prose';

interface Props {
  messageId: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** The text and the steps shown so far. */
  content: string;
  phases: AssistantMessage['phases'];
  /** The reply is still arriving. */
  live: boolean;
  /** Words are appearing. */
  writing: boolean;
  pace: FadePace;
  status?: string;
  durationMs?: number;
}

/** What a reply says and does. */
export const ReplyBody = memo(function ReplyBody({ messageId, content, live, pace, status }: Props) {
  // Words that were there when the reply came on screen don't fade in.
  const [isFresh] = useState(content === '');
  return (
    <View>
      {content !== '' && <Prose id={messageId} text={content} live={live} reveal={live} fresh={isFresh} pace={pace} />}
      {live && content === '' && <UnderWay isSearching={status === 'searching'} />}
    </View>
  );
});

function UnderWay({ isSearching }: { isSearching: boolean }) {
  const styles = useStyles();
  const halo = useTextHalo();
  return (
    <PhaseText active>
      <Text style={[styles.underWay, halo]}>{isSearching ? 'Searching…' : 'Thinking…'}</Text>
    </PhaseText>
  );
}

const useStyles = createThemedStyles((colors) => ({
  underWay: { ...typography.body, color: colors.foregroundMuted },
}));
