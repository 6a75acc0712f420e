import { caution } from '@/foundation/haptics';
import { inWrittenOrder } from '@/foundation/written-order';
import { showAlert } from '@/platform/alert';

interface Options {
  cancel?: string;
  /** False for what takes nothing away, such as a purchase. */
  isDestructive?: boolean;
}

/**
 * Asks before something that can't be undone. An alert put away unanswered counts as no. The names in it can't turn the
 * words around them.
 */
export function agreesTo(
  action: string,
  title: string,
  message?: string,
  { cancel = 'Cancel', isDestructive = true }: Options = {},
): Promise<boolean> {
  if (isDestructive) caution();
  return new Promise((answer) =>
    showAlert(
      inWrittenOrder(title),
      message && inWrittenOrder(message),
      [
        { text: cancel, style: 'cancel', onPress: () => answer(false) },
        { text: action, style: isDestructive ? 'destructive' : 'default', onPress: () => answer(true) },
      ],
      { cancelable: true, onDismiss: () => answer(false) },
    ),
  );
}
