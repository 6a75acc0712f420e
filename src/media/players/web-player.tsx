import { memo, useMemo, useRef, useState } from 'react';
import { Platform, StyleSheet } from 'react-native';

import { webOrigin } from '@/foundation/build-settings';
import { useLostReload } from '@/foundation/lost-reload';
import { openLink } from '@/foundation/open-link';
import { addressOf } from '@/foundation/web-address';
import { WebView } from '@/platform/web-view';

import { readPlayerMessage } from './player-messages';
import { playerPage, type PlayerSource } from './player-page';
import { playerScript } from './player-script';

interface Props {
  /** Taken once, as are the title and the start: for another medium another player is made. */
  source: PlayerSource;
  title: string;
  /** In seconds. */
  start: number;
  onReady?: () => void;
  onTime?: (seconds: number) => void;
  onSize?: (width: number, height: number) => void;
  onFailed?: () => void;
}

/** Some sites want to know in which page their player stands. */
const site = Platform.OS === 'web' && typeof location !== 'undefined' ? location.origin : webOrigin;

/** Plays a film or another site's medium in a web page of its own. It fills its parent. */
export const WebPlayer = memo(function WebPlayer(props: Props) {
  const [{ source, title }] = useState(props);
  /** A page that the system has ended is made anew, and goes on where it was. */
  const [{ round, start }, setPage] = useState({ round: 0, start: props.start });
  const latest = useRef(props.start);
  const { lost } = useLostReload(
    () => setPage((before) => ({ round: before.round + 1, start: latest.current })),
    () => props.onFailed?.(),
  );
  const { html, script } = useMemo(() => {
    const host = addressOf(site)?.hostname ?? '';
    return { html: playerPage({ source, title, start, host }), script: playerScript(start) };
  }, [source, start, title]);

  const hear = (text: string) => {
    const message = readPlayerMessage(text);
    if (message?.type === 'ready') props.onReady?.();
    if (message?.type === 'time') {
      latest.current = message.seconds;
      props.onTime?.(message.seconds);
    }
    if (message?.type === 'size') props.onSize?.(message.width, message.height);
    if (message?.type === 'failed') props.onFailed?.();
    if (message?.type === 'open') openLink(message.url);
  };

  return (
    <WebView
      key={round}
      name={title}
      player={{ html, site }}
      beforeLoad={script}
      onMessage={hear}
      onOpenWindow={openLink}
      onLost={lost}
      style={StyleSheet.absoluteFill}
    />
  );
});
