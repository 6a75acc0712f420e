import type { PastedMedia } from './pasted-media';

let isAccepted = false;

export const pastedMedia = {
  setAccepts(accepts) {
    isAccepted = accepts;
  },
  subscribe(onFile) {
    const take = (event: ClipboardEvent) => {
      const files = [...(event.clipboardData?.files ?? [])].filter(({ type }) => /^(image|video)\//.test(type));
      // Many apps put a picture of the copied words beside them.
      if (!isAccepted || files.length === 0 || event.clipboardData?.getData('text')) return;
      event.preventDefault();
      for (const file of files) {
        const { name, type, size } = file;
        onFile({ uri: URL.createObjectURL(file), name, type, size });
      }
    };
    document.addEventListener('paste', take);
    return () => document.removeEventListener('paste', take);
  },
} satisfies PastedMedia;
