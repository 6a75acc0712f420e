import { Alert, Platform, type AlertButton, type AlertOptions } from 'react-native';

/** A title, and then as needed a message, buttons ("OK" without any) and options. */
export type ShowAlert = typeof Alert.alert;

let drops = 0;

/** An iPhone's alert goes only by one of its buttons. One that may be left without an answer needs a button for that. */
function withWayOut(buttons: AlertButton[], { cancelable, onDismiss }: AlertOptions): AlertButton[] {
  const isShut = Platform.OS === 'ios' && buttons.length > 1 && buttons.every(({ style }) => style !== 'cancel');
  return cancelable && isShut ? [...buttons, { text: 'Cancel', style: 'cancel', onPress: onDismiss }] : buttons;
}

export const showAlert: ShowAlert = (title, message, buttons, options) => {
  const before = drops;
  const unlessDropped = (act?: () => void) => () => {
    if (drops === before) act?.();
  };
  Alert.alert(
    title,
    message,
    buttons && withWayOut(buttons, options ?? {}).map((button) => ({ ...button, onPress: unlessDropped(button.onPress) })),
    options && { ...options, onDismiss: unlessDropped(options.onDismiss) },
  );
};

/** Takes away the alerts that nobody has answered. A phone can't do that: there, an answer has no effect any more. */
export function dropAlerts(): void {
  drops += 1;
}
