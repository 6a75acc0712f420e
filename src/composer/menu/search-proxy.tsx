import type { Ref } from 'react';
import { StyleSheet, TextInput } from 'react-native';

import { useScheme } from '@/foundation/theme/scheme';
import { LAYER_HAS_FIELDS } from '@/platform/over-keyboard';

interface Props {
  ref: Ref<TextInput>;
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  onFocus: () => void;
  onBlur: () => void;
  onSubmit: () => void;
}

/** Holds the keyboard for the search bar that is drawn in the menu's layer. */
export function SearchProxy({ ref, label, value, onChangeText, onFocus, onBlur, onSubmit }: Props) {
  const scheme = useScheme();
  return (
    <TextInput
      ref={ref}
      value={value}
      onChangeText={onChangeText}
      onFocus={onFocus}
      onBlur={onBlur}
      onSubmitEditing={onSubmit}
      submitBehavior="submit"
      returnKeyType="done"
      autoCapitalize="none"
      autoCorrect={false}
      spellCheck={false}
      autoComplete="off"
      caretHidden
      contextMenuHidden
      keyboardAppearance={scheme}
      // Where it stands in the layer itself, it is the search field for those who don't see the bar.
      aria-hidden={!LAYER_HAS_FIELDS}
      role="searchbox"
      aria-label={label}
      style={styles.input}
    />
  );
}

const styles = StyleSheet.create({
  // Browsers enlarge the page around a field with smaller letters.
  input: { position: 'absolute', top: 0, left: 0, width: 1, height: 1, padding: 0, opacity: 0, fontSize: 16, pointerEvents: 'none' },
});
