import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';

import { LeadingButton } from '@/composer/leading-button';
import { FIELD_PAD_X, MIN_HEIGHT, RADIUS, TAP } from '@/composer/metrics';
import { RoundButton } from '@/composer/round-button';
import { agreesTo } from '@/controls/agrees-to';
import { GrowingField } from '@/controls/form/growing-field';
import { Surface } from '@/controls/surface';
import { tap } from '@/foundation/haptics';
import { onBackButton } from '@/platform/back-button';
import { realKeyboard } from '@/platform/real-keyboard';
import { placeCaret } from '@/platform/small-differences';
import { useSteadyCallback } from '@/platform/steady-callback';

import { BUBBLE_TEXT } from '@/reply/bubble';

const MAX_LINES = 8;

interface Props {
  /** The sent words. There must be a change to save. */
  sent: string;
  /** What they have become. */
  text: string;
  autoFocus: boolean;
  onChange: (text: string) => void;
  onCancel: () => void;
  onSave: (text: string) => void;
}

/** Takes the place of a bubble while its words are changed. */
export function EditMessage({ sent, text, autoFocus, onChange, onCancel, onSave }: Props) {
  const next = text.trim();
  const canSave = next !== '' && next !== sent.trim();
  const save = () => {
    tap();
    onSave(next);
  };
  const leave = async () => {
    if (!canSave || (await agreesTo('Discard', 'Discard this edit?', undefined, { cancel: 'Keep editing' }))) onCancel();
  };
  // The way back leads out of the edit first, and takes no words along unasked.
  const onBack = useSteadyCallback(() => {
    void leave();
    return true;
  });
  useFocusEffect(useCallback(() => onBackButton(onBack), [onBack]));
  // A browser would begin before the first word.
  const [atEnd] = useState(() => (field: TextInput | null) => {
    if (field) placeCaret(field, text.length);
  });
  return (
    <Surface style={styles.card}>
      <LeadingButton cancelling onCancel={onCancel} />
      <GrowingField
        ref={atEnd}
        value={text}
        onChangeText={onChange}
        onKeyPress={(event) => {
          const isOver = realKeyboard.asksToLeave(event);
          if (!isOver && !realKeyboard.asksToSend(event)) return;
          event.preventDefault();
          if (isOver) void leave();
          else if (canSave) save();
        }}
        placeholder="Edit message"
        accessibilityLabel="Edit message"
        fontSize={BUBBLE_TEXT.fontSize}
        lineHeight={BUBBLE_TEXT.lineHeight}
        padY={{ fit: TAP }}
        padX={FIELD_PAD_X}
        maxLines={MAX_LINES}
        autoFocus={autoFocus}
        style={styles.field}
      />
      <RoundButton
        mode="send"
        label="Save"
        enabled={canSave}
        onPress={save}
      />
    </Surface>
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'flex-end',
    padding: (MIN_HEIGHT - TAP) / 2,
    borderRadius: RADIUS,
  },
  field: { flex: 1 },
});
