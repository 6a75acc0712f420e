import { useImperativeHandle, useRef, useState, type Ref } from 'react';
import { Platform, StyleSheet, TextInput, type StyleProp, type TextInputProps, type TextStyle } from 'react-native';

import { useLooseWords } from '@/app-state/loose-words';
import { fieldInks } from '@/controls/form/field-inks';
import { useSteadyCaret } from '@/controls/form/steady-caret';
import { useTheme } from '@/foundation/theme/theme';
import { passKeys } from '@/platform/key-place';
import { realKeyboard } from '@/platform/real-keyboard';
import { secretField } from '@/platform/secret-field';
import { growsWithText } from '@/platform/styles';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_WIDTH } from './flex';
import { modifierOf, type Modifiers } from './modifiers';
import { createNativeState, useStateValue, type NativeState } from './native-state';
import type { ParsedModifiers } from './parse-modifiers';
import { AsRow } from './row';
import { textStyleOf } from './text-style';
import { useParsed } from './use-parsed';

const KEYBOARD_TYPES: Record<string, TextInputProps['keyboardType']> = {
  asciiCapable: 'ascii-capable',
  numbersAndPunctuation: 'numbers-and-punctuation',
  URL: 'url',
  url: 'url',
  numberPad: 'number-pad',
  numeric: 'number-pad',
  phonePad: 'phone-pad',
  emailAddress: 'email-address',
  decimalPad: 'decimal-pad',
  webSearch: 'web-search',
};

const CONTENT_TYPES: Record<string, TextInputProps['autoComplete']> = {
  emailAddress: 'email',
  username: 'username',
  password: 'current-password',
  newPassword: 'new-password',
  oneTimeCode: 'one-time-code',
  name: 'name',
  givenName: 'given-name',
  familyName: 'family-name',
  telephoneNumber: 'tel',
  URL: 'url',
};

const CAPITALIZATION: Record<string, TextInputProps['autoCapitalize']> = {
  never: 'none',
  words: 'words',
  sentences: 'sentences',
  characters: 'characters',
};

const RETURN_KEYS: Record<string, TextInputProps['returnKeyType']> = {
  done: 'done',
  go: 'go',
  next: 'next',
  search: 'search',
  send: 'send',
  continue: 'go',
  join: 'go',
  route: 'go',
  return: 'default',
};

/** A browser would fill the person's own password into any secret field that doesn't say what it is for. */
const OTHER_SECRET = Platform.OS === 'web' ? 'new-password' : undefined;

const look = <Word,>(table: Record<string, Word>, word: string | undefined) =>
  word !== undefined && Object.hasOwn(table, word) ? table[word] : undefined;

/** What a screen can do with a field. */
export interface FieldHandle {
  setText(text: string): Promise<void>;
  clear(): Promise<void>;
  focus(): Promise<void>;
  blur(): Promise<void>;
  setSelection(start: number, end: number): Promise<void>;
}

export interface TextFieldProps {
  ref?: Ref<FieldHandle>;
  /** What the field shows and writes; without one it keeps its text to itself. */
  text?: NativeState<string>;
  placeholder?: string;
  maxLength?: number;
  autoFocus?: boolean;
  /** Hears what the person types, and no other changes. */
  onTextChange?: (text: string) => void;
  onFocusChange?: (isFocused: boolean) => void;
  /** A vertical field has several lines, as many as its `lineLimit` says. */
  axis?: 'horizontal' | 'vertical';
  modifiers?: Modifiers;
}

export const TextField = (props: TextFieldProps) => <Field {...props} />;
/** Hides what is typed. */
export const SecureField = (props: TextFieldProps) => <Field {...props} secure />;

const Placeholder = () => null;
TextField.Placeholder = Placeholder;
SecureField.Placeholder = Placeholder;

function Field(props: TextFieldProps & { secure?: boolean }) {
  const parsed = useParsed(props.modifiers);
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={GROW_WIDTH} named>
        {(style) => <Input {...props} parsed={parsed} style={style as StyleProp<TextStyle>} />}
      </Dressed>
    </AsRow>
  );
}

interface InputProps extends TextFieldProps {
  secure?: boolean;
  parsed: ParsedModifiers;
  style: StyleProp<TextStyle>;
}

function Input({
  ref,
  text,
  placeholder,
  maxLength,
  autoFocus,
  onTextChange,
  onFocusChange,
  axis,
  modifiers,
  secure = false,
  parsed,
  style,
}: InputProps) {
  const env = useEnv();
  const { colors, scheme } = useTheme();
  const { a11y, input } = parsed;
  const [own] = useState(() => createNativeState(''));
  const state = text ?? own;
  const shown = useStateValue(state, '');
  const [first] = useState(shown);
  useLooseWords(!state.isKept && shown !== '' && shown !== first);
  const { ref: field, typed, onSelectionChange } = useSteadyCaret(shown);
  const hasSent = useRef(false);
  useImperativeHandle(
    ref,
    () => ({
      setText: async (next) => state.set(next),
      clear: async () => state.set(''),
      focus: async () => field.current?.focus(),
      blur: async () => field.current?.blur(),
      setSelection: async (start, end) => field.current?.setSelection(start, end),
    }),
    [field, state],
  );

  const isTall = axis === 'vertical';
  const words = textStyleOf(env, colors.foreground);
  return (
    <TextInput
      ref={field}
      value={shown}
      onSelectionChange={onSelectionChange}
      onChangeText={(next) => {
        typed(next);
        state.set(next);
        onTextChange?.(next);
      }}
      onFocus={() => onFocusChange?.(true)}
      onBlur={() => {
        onFocusChange?.(false);
        // Sending leaves the field, so that the keyboard of a screen goes. Real keys stay: there may be a mistake to mend.
        if (hasSent.current && realKeyboard.isUsed()) passKeys(field);
        hasSent.current = false;
      }}
      placeholder={placeholder}
      placeholderTextColor={colors.foregroundMuted}
      aria-label={a11y.label ?? placeholder}
      maxLength={maxLength}
      autoFocus={autoFocus}
      editable={!env.disabled}
      secureTextEntry={secure}
      {...(secure && secretField.mark)}
      multiline={isTall}
      scrollEnabled={isTall}
      keyboardType={look(KEYBOARD_TYPES, input.keyboardType)}
      autoComplete={look(CONTENT_TYPES, input.contentType) ?? (secure ? OTHER_SECRET : undefined)}
      autoCapitalize={look(CAPITALIZATION, input.autocapitalization)}
      returnKeyType={look(RETURN_KEYS, input.submitLabel)}
      autoCorrect={input.autocorrectOff ? false : undefined}
      // After "next" the keyboard stays for the next field.
      submitBehavior={isTall ? 'newline' : input.submitLabel === 'next' ? 'submit' : undefined}
      onSubmitEditing={() => {
        hasSent.current = true;
        input.onSubmit?.();
      }}
      keyboardAppearance={scheme}
      {...fieldInks(colors)}
      style={[words, styles.input, isTall && tallStyle(modifiers, words.lineHeight), env.disabled && styles.disabled, style]}
    />
  );
}

function tallStyle(modifiers: Modifiers | undefined, lineHeight: number): TextStyle {
  const limit = modifierOf(modifiers, 'lineLimit');
  const least = limit && 'min' in limit ? (limit.min ?? 1) : 1;
  const most = limit && ('limit' in limit ? limit.limit : limit.max);
  return { ...growsWithText, textAlignVertical: 'top', minHeight: least * lineHeight, maxHeight: most && most * lineHeight };
}

const styles = StyleSheet.create({
  input: { padding: 0, includeFontPadding: false, outlineStyle: 'solid', outlineWidth: 0 },
  disabled: { opacity: 0.5 },
});
