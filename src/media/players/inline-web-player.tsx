/*
 * Mounts the web player while its stage is inline and lays a still over it until the page is
 * ready. It remembers the stage before the current one, because a return from the full screen has
 * to wait for that layer to slide away. At other stages the still is drawn without its loading
 * state.
 */
import { useState, type ReactNode } from 'react';

import type { PlayerSource } from './player-page';
import type { MediaPlayerHandle } from './use-media-player';
import { usePageReady } from './use-page-ready';
import { WebPlayer } from './web-player';

interface Props {
  player: MediaPlayerHandle;
  source: PlayerSource;
  title: string;
  still: (loading: boolean) => ReactNode;
  onSize?: (width: number, height: number) => void;
  onFailed?: () => void;
}

/** The player over the whole screen slides away first. */
const AFTER_FULL_MS = 400;

/** What plays in a reply. A still covers it until there is something to see. */
export function InlineWebPlayer({ player, source, title, still, onSize, onFailed }: Props) {
  const { stage, startAt, note } = player;
  const [seen, setSeen] = useState({ stage, wasFull: false });
  // Done while rendering, so the delay is right before anything is committed. Going from 'full' to
  // 'inline' sets `wasFull` and waits 400 ms; a first press on the still passes no delay.
  if (seen.stage !== stage) setSeen({ stage, wasFull: seen.stage === 'full' });

  const isActive = stage === 'inline';
  const { made, ready, markReady } = usePageReady(isActive, seen.wasFull ? AFTER_FULL_MS : undefined);
  return (
    <>
      {made && (
        <WebPlayer
          source={source}
          title={title}
          start={startAt}
          onReady={markReady}
          onTime={note}
          onSize={onSize}
          onFailed={onFailed}
        />
      )}
      {!ready && still(isActive)}
    </>
  );
}
