/*
 * Draws the reactions to a message in two forms: a chip with the count of one kind, and a grid of
 * the kinds to choose from. Neither keeps state or changes a count; a press goes to the caller,
 * who decides whether it adds or takes back.
 */
import { Pressable, Text, View } from 'react-native';

import { chosenState } from '@/controls/chosen-state';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { PR_REACTIONS, type Reaction, type ReactionKind } from '../records/message-record';

/**
 * Both controls draw from this table, and its type demands an emoji for each `ReactionKind`.
 */
const EMOJI: Record<ReactionKind, string> = {
  'thumbs-up': '👍',
  'thumbs-down': '👎',
  laugh: '😄',
  hooray: '🎉',
  confused: '😕',
  heart: '❤️',
  rocket: '🚀',
  eyes: '👀',
};

interface ChipProps {
  reaction: Reaction;
  disabled: boolean;
  /**
   * Gets no kind, so the caller must bind it, unlike the grid's `onPress`.
   */
  onPress: () => void;
}

/** How many reacted so to a message. */
export function ReactionChip({ reaction: { kind, count, mine, others }, disabled, onPress }: ChipProps) {
  // The label spells out what the emoji can't: a `heart` with count 2 and `others` of `['ann']`
  // reads "heart, 2, ann".
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      aria-label={[kind, count, ...others].join(', ')}
      {...chosenState(mine)}
      aria-disabled={disabled}
      disabled={disabled}
      hitSlop={5}
      onPress={onPress}
      style={[styles.chip, mine && styles.mine]}
    >
      <Text style={styles.count}>
        {EMOJI[kind]} {count}
      </Text>
    </Pressable>
  );
}

/** All reactions that a message can be given. */
export function ReactionButtons({ disabled, onPress }: { disabled: boolean; onPress: (kind: ReactionKind) => void }) {
  // One handler serves the whole grid, as each button passes its own kind.
  const styles = useStyles();
  return (
    <View style={styles.all}>
      {PR_REACTIONS.map((kind) => (
        <Pressable
          key={kind}
          role="button"
          aria-label={kind}
          aria-disabled={disabled}
          disabled={disabled}
          onPress={() => onPress(kind)}
          style={styles.button}
        >
          <Text maxFontSizeMultiplier={1.3} style={styles.emoji}>
            {EMOJI[kind]}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * The chip's transparent border takes up its 1 point from the start, so the chip doesn't change
 * size when `mine` colours it. Buttons of 25% width stand four to a row. An emoji's line grows to
 * at most 28 × 1.3 = 36.4 points, which fits the button's height of 40.
 */
const useStyles = createThemedStyles((colors) => ({
  chip: {
    paddingHorizontal: 9,
    paddingVertical: 4,
    borderRadius: 13,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: colors.sheetCard,
  },
  mine: { borderColor: colors.foregroundSoft, backgroundColor: colors.secondary },
  count: { ...typography.footnote, color: colors.foreground },
  all: { flexDirection: 'row', flexWrap: 'wrap' },
  button: { width: '25%', height: 40, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 21, lineHeight: 28 },
}));
