import type { Links } from './links';

export const links = {
  async open(url) {
    // A new tab for a mail or a call would stay behind empty.
    if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
    else window.location.assign(url);
  },
  // A page can't open the browser's settings.
  openAppSettings: async () => {},
} satisfies Links;
