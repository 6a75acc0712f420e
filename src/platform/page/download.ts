/** How long a browser may take to begin a download, in milliseconds. */
const PATIENCE = 60_000;

/** Has the browser put something where it puts downloads. */
export function download(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), PATIENCE);
}
