import { Alert, Platform } from 'react-native';

/** The system's own dialog with a text field, where it has one. */
export const systemPrompt: typeof Alert.prompt | null =
  Platform.OS === 'ios' ? (...question) => Alert.prompt(...question) : null;
