import type { Links } from './links';

/** An app has come to the front by then, or the browser's question whether it may. */
const APP_COMES_MS = 500;

/** A browser doesn't say whether any app takes a link of its own kind: none does when this page is still in front. */
async function openInApp(url: string) {
  // In a frame, because some browsers put a page of their own in the place of the one that asks.
  const frame = document.createElement('iframe');
  frame.hidden = true;
  frame.src = url;
  document.body.append(frame);
  await new Promise((resolve) => setTimeout(resolve, APP_COMES_MS));
  const isInFront = document.visibilityState === 'visible' && document.hasFocus();
  frame.remove();
  if (isInFront) throw new Error('No app opens this link.');
}

export const links = {
  async open(url) {
    // A new tab for a mail or a call would stay behind empty.
    if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
    else if (/^(mailto|tel|sms):/i.test(url)) window.location.assign(url);
    else await openInApp(url);
  },
  // A page can't open the browser's settings.
  hasAppSettings: false,
  openAppSettings: async () => {},
} satisfies Links;
