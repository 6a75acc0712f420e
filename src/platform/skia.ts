/** The GPU canvas. Throws in a build without it: ask `hasSkia` first. */
export const loadSkia = () => require('@shopify/react-native-skia') as typeof import('@shopify/react-native-skia');
