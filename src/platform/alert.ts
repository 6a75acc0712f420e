import { Alert } from 'react-native';

/** A title, and then as needed a message, buttons ("OK" without any) and options. */
export type ShowAlert = typeof Alert.alert;

let drops = 0;

export const showAlert: ShowAlert = (title, message, buttons, options) => {
  const before = drops;
  const unlessDropped = (act?: () => void) => () => {
    if (drops === before) act?.();
  };
  Alert.alert(
    title,
    message,
    buttons?.map((button) => ({ ...button, onPress: unlessDropped(button.onPress) })),
    options && { ...options, onDismiss: unlessDropped(options.onDismiss) },
  );
};

/** Takes away the alerts that nobody has answered. A phone can't do that: there, an answer has no effect any more. */
export function dropAlerts(): void {
  drops += 1;
}
