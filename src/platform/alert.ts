import { Alert } from 'react-native';

/** A title, and then as needed a message, buttons ("OK" without any) and options. */
export type ShowAlert = typeof Alert.alert;

export const showAlert: ShowAlert = (...alert) => Alert.alert(...alert);
