/** A file that a page made in the code sandbox reads from its own folder. */
export interface HtmlAsset {
  /** Its path from the page's folder. */
  relative: string;
  url: string;
  size: number;
}

interface SandboxFile {
  name: string;
  path?: string;
  url: string;
  size: number;
}

const ASSET = /\.(css|js|png|jpe?g|webp|gif|svg)$/i;

const pathOf = ({ path = '' }: SandboxFile) => path.replaceAll('\\', '/');

/** Gives each page among a reply's files the files that it needs to be shown without its folder. */
export function withHtmlAssets<T extends SandboxFile>(files: readonly T[]): (T & { assets?: HtmlAsset[] })[] {
  return files.map((file) => {
    if (!/\.html?$/i.test(file.name) || !file.path) return file;
    const folder = pathOf(file).replace(/[^/]*$/, '');
    const assets = files.flatMap((other) => {
      const path = pathOf(other);
      const relative = path.slice(folder.length);
      const isPlain = relative.split('/').every((segment) => !['', '.', '..'].includes(segment));
      return path.startsWith(folder) && ASSET.test(path) && isPlain
        ? [{ relative, url: other.url, size: other.size }]
        : [];
    });
    return assets.length > 0 ? { ...file, assets } : file;
  });
}
