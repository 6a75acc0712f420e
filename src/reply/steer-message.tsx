import { StyleSheet, View } from 'react-native';

import { BUBBLE_LEAD } from '@/chat/transcript/bubble';
import { BubbleMenu } from '@/chat/transcript/bubble-menu';
import { UserBubble } from '@/chat/transcript/user-bubble';
import { copyWords, shareWords } from '@/files/text-sharing';

/** What the person said while the reply was written. */
export const SteerMessage = ({ content }: { content: string }) => (
  <View style={styles.row}>
    <BubbleMenu label={content} onCopy={() => void copyWords(content)} onShare={() => void shareWords(content)}>
      <UserBubble words={content} />
    </BubbleMenu>
  </View>
);

const styles = StyleSheet.create({ row: { alignItems: 'flex-end', paddingLeft: BUBBLE_LEAD, paddingVertical: 4 } });
