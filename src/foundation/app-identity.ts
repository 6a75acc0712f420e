import Constants from 'expo-constants';

const { scheme, ios } = Constants.expoConfig ?? {};

/** What links into this app begin with, such as "korvu://". */
export const appLink = `${(Array.isArray(scheme) ? scheme[0] : scheme) || 'korvu'}://`;

/** Names this app to the notification services of iPhones; absent where the build doesn't say it. */
export const iosAppId = ios?.bundleIdentifier;
