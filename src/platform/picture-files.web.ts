import { download } from './page/download';
import type { PictureFiles, ScratchFile } from './picture-files';

class PageFile implements ScratchFile {
  content = new Blob();
  constructor(public name: string) {}
  write(bytes: Uint8Array<ArrayBuffer>) {
    this.content = new Blob([bytes]);
  }
  copy(address: string) {
    return this.download(address);
  }
  async download(url: string) {
    const answer = await fetch(url);
    if (!answer.ok) throw new Error(`The picture's server answered ${answer.status}.`);
    this.content = await answer.blob();
  }
  async head(length: number) {
    return new Uint8Array(await this.content.slice(0, length).arrayBuffer());
  }
  setExtension(extension: string) {
    this.name += `.${extension}`;
  }
  remove() {
    this.content = new Blob();
  }
}

/** A page has no photo library to add to. */
const save = async ({ name, content }: PageFile) => download(content, name);

export const pictureFiles: PictureFiles<PageFile> = {
  canSave: true,
  takesDrawings: true,
  scratch: (name) => new PageFile(name),
  mayAdd: async () => true,
  add: save,
  async share(file) {
    const type = `image/${file.name.split('.').at(-1)?.replace('jpg', 'jpeg').replace('svg', 'svg+xml')}`;
    const files = [new File([file.content], file.name, { type })];
    if (!navigator.canShare?.({ files })) return save(file);
    try {
      await navigator.share({ files });
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return;
      throw error;
    }
  },
};
