/*
 * Draws one message of the person as a bubble at the end side of the row, inside a menu that
 * copies or shares its text.
 */
import { StyleSheet, View } from 'react-native';

import { copyWords, shareWords } from '@/files/text-sharing';

import { BUBBLE_LEAD } from './bubble';
import { BubbleMenu } from './bubble-menu';
import { UserBubble } from './user-bubble';

/** What the person said while the reply was written. */
export const SteerMessage = ({ content }: { content: string }) => (
  <View style={styles.row}>
    <BubbleMenu label={content} onCopy={() => void copyWords(content)} onShare={() => void shareWords(content)}>
      <UserBubble words={content} />
    </BubbleMenu>
  </View>
);

/**
 * The padding keeps a long bubble from reaching across the whole row.
 */
const styles = StyleSheet.create({ row: { alignItems: 'flex-end', paddingLeft: BUBBLE_LEAD, paddingVertical: 4 } });
