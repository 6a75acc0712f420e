import { requireOptionalNativeModule } from 'expo';

/** A picture or video from the clipboard. */
interface PastedFile {
  uri: string;
  name: string;
  type: string;
  /** In bytes. */
  size: number;
}

interface Subscription {
  remove(): void;
}

/** The app's own native module, which a build may lack. Fields take pasted words without it. */
interface KorvuPaste {
  setAcceptsImages(accepts: boolean): void;
  addListener(event: 'onPasteImage', listener: (file: PastedFile) => void): Subscription;
  addListener(event: 'onPasteFailed', listener: (failure: { kind: string }) => void): Subscription;
}

export interface PastedMedia {
  /** Whether the focused field takes pictures and videos. */
  setAccepts(accepts: boolean): void;
  /** Hears what is pasted, and of what could not be read, until the returned function is called. */
  subscribe(onFile: (file: PastedFile) => void, onFailure: (kind: string) => void): () => void;
}

const korvuPaste = () => requireOptionalNativeModule<KorvuPaste>('KorvuPaste');

export const pastedMedia = {
  setAccepts: (accepts) => korvuPaste()?.setAcceptsImages(accepts),
  subscribe(onFile, onFailure) {
    const paste = korvuPaste();
    const subscriptions = [
      paste?.addListener('onPasteImage', onFile),
      paste?.addListener('onPasteFailed', ({ kind }) => onFailure(kind)),
    ];
    return () => subscriptions.forEach((subscription) => subscription?.remove());
  },
} satisfies PastedMedia;
