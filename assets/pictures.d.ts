/** A bundled picture imports as a source for the image views. */
declare module '*.jpg' {
  import type { ImageRequireSource } from 'react-native';

  const picture: ImageRequireSource;
  export default picture;
}

declare module '*.png' {
  export { default } from '*.jpg';
}
