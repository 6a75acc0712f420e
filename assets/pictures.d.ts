/** A bundled picture imports as a source for the image views. */
declare module '*.jpg' {
  const picture: import('react-native').ImageRequireSource;
  export default picture;
}

declare module '*.png' {
  const picture: import('react-native').ImageRequireSource;
  export default picture;
}
