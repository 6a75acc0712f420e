import type { Ref } from 'react';
import { TextInput, type TextInputProps } from 'react-native';

import { fieldInks } from '@/controls/form/field-inks';
import { NO_FILL } from '@/controls/form/no-fill';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { secretField } from '@/platform/secret-field';

interface Props extends Pick<TextInputProps, 'keyboardType' | 'returnKeyType' | 'placeholder' | 'onSubmitEditing'> {
  ref?: Ref<TextInput>;
  value: string;
  onChangeText: (text: string) => void;
  /** Read out by assistive technology. */
  label: string;
  /** Shows dots in place of the text. */
  hidden?: boolean;
  /** A code that was sent to the phone may be filled in. Nothing else may. */
  oneTimeCode?: boolean;
  style?: TextInputProps['style'];
}

/**
 * A field whose text no keyboard learns and no helper fills in. It takes any length: a cap would cut a long secret
 * without a word.
 */
export function SecureInput({ label, hidden = false, oneTimeCode = false, style, ...input }: Props) {
  const { colors, scheme } = useTheme();
  const styles = useStyles();
  return (
    <TextInput
      {...input}
      {...secretField.mark}
      aria-label={label}
      secureTextEntry={hidden}
      autoCorrect={false}
      autoCapitalize="none"
      spellCheck={false}
      autoComplete={oneTimeCode ? 'one-time-code' : NO_FILL}
      importantForAutofill={oneTimeCode ? 'yes' : 'no'}
      blurOnSubmit={false}
      placeholderTextColor={colors.foregroundMuted}
      keyboardAppearance={scheme}
      {...fieldInks(colors)}
      maxFontSizeMultiplier={1.35}
      style={[styles.input, style]}
    />
  );
}

const useStyles = createThemedStyles((colors) => ({
  input: {
    ...typography.callout,
    lineHeight: undefined,
    minHeight: 46,
    paddingHorizontal: 13,
    paddingVertical: 0,
    color: colors.foreground,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
}));
