import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { spacing } from '@/foundation/theme/tokens';

/** The inputs, messages and buttons of a signed-out screen. */
export const Form = ({ children }: { children: ReactNode }) => <View style={styles.form}>{children}</View>;

/** Inputs that are filled in together. */
export const FieldGroup = ({ children }: { children: ReactNode }) => <View style={styles.group}>{children}</View>;

const styles = StyleSheet.create({
  form: { gap: spacing.lg },
  group: { gap: spacing.md },
});
