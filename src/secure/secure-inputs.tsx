import type { RefObject } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

import { CodeBoxes } from './code-boxes';
import { codeDigits, type SecureAsk, type SecureValues } from './secure-ask';
import { SecureInput } from './secure-input';

interface Props {
  ask: SecureAsk;
  values: SecureValues;
  onChange: (values: SecureValues) => void;
  onSend: () => void;
  invalid: boolean;
  first: RefObject<TextInput | null>;
  /** For the password of a sign-in. */
  second: RefObject<TextInput | null>;
}

/** The fields that an ask needs. */
export function SecureFields({ ask, values, onChange, onSend, invalid, first, second }: Props) {
  const styles = useStyles();
  const frame = [styles.frame, invalid && styles.invalid];
  const field = (name: keyof SecureValues) => ({
    value: values[name],
    onChangeText: (text: string) => onChange({ ...values, [name]: text }),
  });
  const sends = { returnKeyType: 'send', onSubmitEditing: onSend } as const;

  switch (ask.kind) {
    case 'login':
      return (
        <View style={frame}>
          <SecureInput
            ref={first}
            {...field('username')}
            label="Email or username"
            placeholder="Email or username"
            keyboardType="email-address"
            returnKeyType="next"
            onSubmitEditing={() => second.current?.focus()}
          />
          <View style={styles.rule} />
          <SecureInput ref={second} {...field('password')} {...sends} hidden label="Password" placeholder="Password" />
        </View>
      );
    case 'username':
      return (
        <View style={frame}>
          <SecureInput
            ref={first}
            {...field('username')}
            {...sends}
            label={ask.label}
            placeholder={ask.placeholder ?? 'Email or username'}
            keyboardType="email-address"
          />
        </View>
      );
    case 'password':
      return (
        <View style={frame}>
          <SecureInput ref={first} {...field('password')} {...sends} hidden label={ask.label} placeholder="Password" />
        </View>
      );
    case 'secret':
      return (
        <View style={frame}>
          <SecureInput
            ref={first}
            {...field('secret')}
            {...sends}
            hidden
            label={ask.label}
            placeholder={ask.placeholder ?? 'Type it here'}
          />
        </View>
      );
    case 'code':
      if (ask.length !== null) {
        return (
          <CodeBoxes
            ref={first}
            value={values.code}
            length={ask.length}
            label={ask.label}
            invalid={invalid}
            onChange={(code) => onChange({ ...values, code })}
          />
        );
      }
      return (
        <View style={frame}>
          <SecureInput
            ref={first}
            {...field('code')}
            {...sends}
            onChangeText={(text) => onChange({ ...values, code: codeDigits(text, null) })}
            label={ask.label}
            placeholder={ask.placeholder ?? 'Code'}
            keyboardType="number-pad"
            oneTimeCode
            style={values.code !== '' && styles.code}
          />
        </View>
      );
  }
}

const useStyles = createThemedStyles((colors) => ({
  frame: {
    overflow: 'hidden',
    borderRadius: 14,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.input,
    backgroundColor: colors.hover,
  },
  invalid: { borderColor: colors.danger },
  rule: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  code: { letterSpacing: 3, fontVariant: ['tabular-nums'] },
}));
