/**
 * In pixels, upright; 0 for what the browser can't open. Known as soon as the file's head is read, long before its pixels
 * are.
 */
export const pictureSize = (uri: string) =>
  new Promise<{ width: number; height: number }>((resolve) => {
    const picture = new Image();
    picture.onload = picture.onerror = () => resolve({ width: picture.naturalWidth, height: picture.naturalHeight });
    picture.src = uri;
  });
