import { useRef } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

import { CodeBoxes } from './code-boxes';
import { codeDigits, type SecureAsk, type SecureValues } from './secure-ask';
import { SecureInput } from './secure-input';

interface Props {
  ask: SecureAsk;
  values: SecureValues;
  onChange: (values: SecureValues) => void;
  /** Gets the newest values, which the form may not have yet. */
  onSend: (values: SecureValues) => void;
  invalid: boolean;
  disabled: boolean;
}

/** The fields that an ask needs. */
export function SecureFields({ ask, values, onChange, onSend, invalid, disabled }: Props) {
  const styles = useStyles();
  const password = useRef<TextInput>(null);
  const frame = [styles.frame, invalid && styles.invalid];
  const field = (name: keyof SecureValues) => ({
    value: values[name],
    onChangeText: (text: string) => onChange({ ...values, [name]: text }),
    disabled,
  });
  const sends = { returnKeyType: 'send', onSubmitEditing: () => onSend(values) } as const;

  switch (ask.kind) {
    case 'login':
      return (
        <View style={frame}>
          <SecureInput
            {...field('username')}
            label="Email or username"
            placeholder="Email or username"
            keyboardType="email-address"
            returnKeyType="next"
            onSubmitEditing={() => password.current?.focus()}
          />
          <View style={styles.rule} />
          <SecureInput ref={password} {...field('password')} {...sends} hidden label="Password" placeholder="Password" />
        </View>
      );
    case 'username':
      return (
        <View style={frame}>
          <SecureInput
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
          <SecureInput {...field('password')} {...sends} hidden label={ask.label} placeholder="Password" />
        </View>
      );
    case 'secret':
      return (
        <View style={frame}>
          <SecureInput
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
            value={values.code}
            length={ask.length}
            label={ask.label}
            invalid={invalid}
            disabled={disabled}
            onChange={(code) => onChange({ ...values, code })}
            onComplete={(code) => onSend({ ...values, code })}
          />
        );
      }
      return (
        <View style={frame}>
          <SecureInput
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
