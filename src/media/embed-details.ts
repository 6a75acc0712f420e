/*
 * Fetches the title, author and picture of embedded items and keeps the answers in memory.
 * embedDetails stores the promise at once, so that callers who ask meanwhile share one request,
 * and swaps it for the plain details when they arrive. That swap lets useEmbedDetails show a known
 * answer in its first render. A failure becomes an empty object and is kept like any other answer,
 * so it isn't tried again while its entry lasts.
 */
import { useContext, useEffect, useState } from 'react';

import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { record, text } from '@/foundation/readers';

import { FetchesContext } from './fetches';

/** What a media site tells of an item. Nothing at all where it doesn't answer. */
interface EmbedDetails {
  title?: string;
  author?: string;
  /** The address of a picture. */
  thumbnail?: string;
}

const PATIENCE_MS = 8000;
const MOST = 100;

/** By the address that was asked, the one used longest ago first. */
const known = new Map<string, Promise<EmbedDetails> | EmbedDetails>();
forgetOnSignOut('details of embeds', () => known.clear());

function remember(address: string, answer: Promise<EmbedDetails> | EmbedDetails) {
  // A Map leaves a key that is set again in its old place, so deleting it first is what makes the
  // address the newest.
  known.delete(address);
  known.set(address, answer);
  dropOldest(known, MOST);
}

const settled = (address: string | null) => {
  const answer = address === null ? undefined : known.get(address);
  return answer instanceof Promise ? undefined : answer;
};

/** Asks each address once, whoever wants to know. */
export function embedDetails(address: string): Promise<EmbedDetails> | EmbedDetails {
  const before = known.get(address);
  // An empty object is truthy, so a failed answer counts as known too.
  if (before) {
    remember(address, before);
    return before;
  }
  const asked = ask(address);
  remember(address, asked);
  void asked.then((details) => {
    // The entry may have been dropped or cleared while the request ran. Without this check, an
    // answer from before a sign-out would come back into the map.
    if (known.get(address) === asked) remember(address, details);
  });
  return asked;
}

async function ask(address: string): Promise<EmbedDetails> {
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), PATIENCE_MS);
  try {
    const answer = await fetch(address, { credentials: 'omit', signal: patience.signal });
    // The await has to stay inside the try: it lets the catch take a body that isn't JSON, and
    // keeps the timer running until the body is read.
    return answer.ok ? readDetails(await answer.json()) : {};
  } catch {
    return {};
  } finally {
    clearTimeout(timer);
  }
}

function readDetails(answer: unknown): EmbedDetails {
  const raw = record(answer) ?? {};
  // Each value is read again after trimming, so one made of blanks alone counts as missing.
  const [title, author, picture = ''] = [raw.title, raw.author_name, raw.thumbnail_url].map(
    (value) => text(text(value)?.trim()),
  );
  const thumbnail = picture.startsWith('//') ? `https:${picture}` : picture;
  return {
    ...(title && { title }),
    ...(author && { author }),
    ...(thumbnail.startsWith('https://') && { thumbnail }),
  };
}

/** Null while nothing is known yet, or when nothing is asked. */
export function useEmbedDetails(of: string | null): EmbedDetails | null {
  // Where fetches are off the address counts as null, which hides even details that are already
  // known.
  const address = useContext(FetchesContext) ? of : null;
  const [answer, setAnswer] = useState(() => ({ address, details: settled(address) }));
  useEffect(() => {
    if (address === null) return;
    let isCurrent = true;
    void Promise.resolve(embedDetails(address)).then((details) => {
      if (isCurrent) setAnswer((now) => (now.address === address && now.details === details ? now : { address, details }));
    });
    return () => {
      isCurrent = false;
    };
  }, [address]);
  // After a change of address, the state still holds the earlier item's answer until the effect
  // has run. Comparing addresses keeps one item's title from showing on another.
  return (answer.address === address ? answer.details : settled(address)) ?? null;
}
