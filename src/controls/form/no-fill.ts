import { Platform } from 'react-native';

/**
 * The `autoComplete` of a secret that no helper may fill in, make up or keep. Browsers take no notice of "off" where a
 * password is typed, and would fill in that of the account.
 */
export const NO_FILL = Platform.OS === 'web' ? 'new-password' : 'off';
