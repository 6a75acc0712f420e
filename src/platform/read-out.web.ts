import { topCover } from './page/keys';
import type * as phone from './read-out';

/** Screen readers only follow what has been in the page for a moment. */
const KNOWN_MS = 150;
/** They have taken the words by then, and nobody shall come upon them a second time. */
const TAKEN_MS = 1500;

const UNSEEN = 'position: fixed; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%); pointer-events: none;';
const LIVE = { calm: 'polite', urgent: 'assertive' } as const;

/** What lies below a dialog is read out no more, so that the words have to be in it. */
const openPart = () => topCover() ?? document.body;

export const sayAloud = ((words, tone = 'calm') => {
  const part = openPart();
  const host = document.createElement('div');
  host.style.cssText = UNSEEN;
  // Nothing that looks for words in the page finds them here.
  const region = host.attachShadow({ mode: 'closed' }).appendChild(document.createElement('div'));
  region.ariaLive = LIVE[tone];
  part.append(host);
  setTimeout(() => {
    // A menu has come or gone meanwhile.
    if (part !== openPart()) {
      host.remove();
      return sayAloud(words, tone);
    }
    region.textContent = words;
    setTimeout(() => host.remove(), TAKEN_MS);
  }, KNOWN_MS);
}) satisfies typeof phone.sayAloud;
