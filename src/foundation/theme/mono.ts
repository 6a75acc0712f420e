import { Platform } from 'react-native';

/** The platform's monospace face. iPhones know it by another name and would draw "monospace" in the sans face. */
export const MONO = Platform.OS === 'ios' ? 'ui-monospace' : 'monospace';
