import { showAlert } from '@/platform/alert';

/** Asks before something that can't be undone. An alert put away unanswered counts as no. */
export const agreesTo = (action: string, title: string, message: string) =>
  new Promise<boolean>((answer) =>
    showAlert(
      title,
      message,
      [
        { text: 'Cancel', style: 'cancel', onPress: () => answer(false) },
        { text: action, style: 'destructive', onPress: () => answer(true) },
      ],
      { cancelable: true, onDismiss: () => answer(false) },
    ),
  );
