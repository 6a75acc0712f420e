/**
 * The native part of voice calls stays out of the phone apps, whose composers then offer no calls. Take out `ios` and build
 * the app anew: iPhones can place calls.
 */
const calls = { ios: null, android: null };

module.exports = { dependencies: { 'react-native-webrtc': { platforms: calls } } };
