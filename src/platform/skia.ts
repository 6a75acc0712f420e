/** The GPU canvas. Throws in a build without it: ask `hasSkia` first. */
// eslint-disable-next-line @typescript-eslint/no-require-imports -- It fails to load without its native half.
export const loadSkia = () => require('@shopify/react-native-skia') as typeof import('@shopify/react-native-skia');
