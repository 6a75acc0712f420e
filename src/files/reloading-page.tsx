import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { useLostReload } from '@/foundation/lost-reload';
import { WebView } from '@/platform/web-view';

import { FrameNotice } from './frame-notice';

interface Props {
  /** What it holds. */
  name: string;
  uri: string;
  /** Gets what the page tells the app. */
  onMessage?: (data: string) => void;
}

/** A web page that comes back by itself after the system has ended it. */
export function ReloadingPage({ name, uri, onMessage }: Props) {
  const [{ load, isGone }, setPage] = useState({ load: 0, isGone: false });
  const { lost, retry } = useLostReload(
    () => setPage((page) => ({ load: page.load + 1, isGone: false })),
    () => setPage((page) => ({ ...page, isGone: true })),
  );
  if (isGone) return <FrameNotice title="This couldn’t be loaded." action={{ label: 'Try again', onPress: retry }} />;
  return <WebView key={load} name={name} uri={uri} onMessage={onMessage} onLost={lost} scrolls pageScrolls style={styles.page} />;
}

const styles = StyleSheet.create({ page: { flex: 1 } });
