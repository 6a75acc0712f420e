import type { AlertButton, AlertOptions } from 'react-native';

import type { ShowAlert } from './alert';
import { colorScheme } from './color-scheme';
import { openAlertDialog } from './page/alert-dialog';

interface Waiting {
  title: string;
  message?: string;
  buttons?: AlertButton[];
  options?: AlertOptions;
}

/** The alert on show comes first. The others wait until it is answered. */
let queue: Waiting[] = [];
let closeFirst = () => {};

export const showAlert: ShowAlert = (title, message, buttons, options) => {
  queue.push({ title, message, buttons, options });
  if (queue.length === 1) showFirst();
};

export function dropAlerts() {
  if (queue.length > 0) closeFirst();
  queue = [];
}

function showFirst() {
  const alert = queue[0];
  if (!alert) return;
  const { title, message, buttons, options } = alert;
  const forced = options?.userInterfaceStyle;

  closeFirst = openAlertDialog({
    title,
    message,
    buttons: buttons?.length ? buttons : [{ text: 'OK' }],
    cancelable: options?.cancelable ?? false,
    scheme: () => (forced === 'light' || forced === 'dark' ? forced : colorScheme.get()),
    onAnswer(button) {
      try {
        if (button) button.onPress?.();
        else options?.onDismiss?.();
      } finally {
        // The answer may have been the last of a person who has left, and with them their other alerts.
        if (queue[0] === alert) {
          queue.shift();
          showFirst();
        }
      }
    },
  });
}
