import { Share } from 'react-native';

interface Shared {
  message: string;
  /** Also the subject, should it become an e-mail. */
  title?: string;
  /** Of the sheet itself, where it has one. */
  dialogTitle?: string;
}

/** Opens the system's share sheet. Rejects when it can't be opened, not when the person shares nothing. */
export type ShareSheet = (shared: Shared) => Promise<void>;

export const share = (async ({ message, title, dialogTitle }) => {
  await Share.share({ message, title }, { dialogTitle, subject: title });
}) satisfies ShareSheet;
