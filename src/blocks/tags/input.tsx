/*
 * Draws a text field, with an optional label, that edits the node's value. The value lives in
 * useUiValue, while local state holds the typed text and the value it was last matched against.
 * Typing sets the text and passes what it reads as to setValue; when the value changes, a check
 * during render rewrites the text only if the two disagree.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { fieldInks } from '@/controls/form/field-inks';
import { useTheme } from '@/foundation/theme/theme';
import { readingDirection } from '@/prose/markup-text';

import { useOnSurface, type UiPartProps } from '../frame/runtime';
import { useUiText } from '../frame/ui-text';
import { useUiValue } from '../frame/use-ui-value';
import { CONTROL_TEXT_SCALE, TAP } from '../measures';
import { UiLabel } from '../pieces/label';
import { writtenValue } from '../scope';
import { titleOf } from '../synonyms';
import { readTyped, writeTyped } from '../typed-numbers';
import { sameValue, type UiValue } from '../ui-values';

const words = {
  read: (text: string): UiValue => text,
  write: (value: UiValue) => String(value ?? ''),
};

/**
 * Text that can't be read as a number gives null, so the field can hold half-typed text while the
 * value is empty. A value that isn't a number is still written out as words.
 */
const numbers = {
  read: (text: string): UiValue => readTyped(text) ?? null,
  write: (value: UiValue) => (typeof value === 'number' ? writeTyped(value) : words.write(value)),
};

export function UiInput({ node, style }: UiPartProps) {
  const { attrs } = node;
  const { colors, scheme } = useTheme();
  const onSurface = useOnSurface();
  const textOf = useUiText();
  const isNumber = attrs.get('type') === 'number';
  const { read, write } = isNumber ? numbers : words;

  const [value, setValue] = useUiValue(node, writtenValue(node));
  // The text stays as it is typed, such as "1.50", for as long as it stands for the value.
  const [field, setField] = useState(() => ({ value, text: write(value) }));
  // Setting state during render makes React render this component again at once, and it settles
  // because field.value then matches value. If "1.50" was typed and 1.5 arrives, the text reads as
  // the same value and stays; if 2 arrives, the text is rewritten.
  if (!sameValue(field.value, value))
    setField({ value, text: sameValue(read(field.text), value) ? field.text : write(value) });

  const label = textOf(titleOf(node));
  const placeholder = textOf(attrs.get('placeholder'));
  // While the field is empty its writing direction follows the placeholder, and the first
  // character typed lifts that setting.
  return (
    <View style={[{ minWidth: 0 }, style]}>
      {label ? <UiLabel style={{ marginBottom: 6 }}>{label}</UiLabel> : null}
      <TextInput
        value={field.text}
        onChangeText={(text) => {
          // The old value stays beside the new text, so the check above notices when the new value
          // arrives and compares it with this text. Going from "1.5" to "1.50" changes no value,
          // and the text simply stays.
          setField({ value: field.value, text });
          setValue(read(text));
        }}
        placeholder={placeholder}
        placeholderTextColor={colors.foregroundMuted}
        accessibilityLabel={label || placeholder || 'Value'}
        inputMode={isNumber ? 'decimal' : 'text'}
        enterKeyHint="done"
        keyboardAppearance={scheme}
        maxFontSizeMultiplier={CONTROL_TEXT_SCALE}
        {...fieldInks(colors)}
        style={[
          styles.field,
          !field.text && { writingDirection: readingDirection(placeholder ?? '') },
          { color: colors.foreground, backgroundColor: onSurface ? colors.hover : colors.card },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    height: TAP,
    paddingHorizontal: 14,
    borderRadius: 12,
    borderCurve: 'continuous',
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
