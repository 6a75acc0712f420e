import { useEffect, useImperativeHandle, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useLostReload } from '@/foundation/lost-reload';
import { useSteadyCallback } from '@/platform/steady-callback';
import { WebView } from '@/platform/web-view';

import { FrameNotice } from '../frame-notice';
import { useVisualHost, type Visual } from './use-visual-host';

export interface FrameState {
  /** The visual is on the screen. */
  shown: boolean;
  /** A notice stands in its place. */
  notice: boolean;
}

export const NOTHING_SHOWN: FrameState = { shown: false, notice: false };

export interface VisualFrameHandle {
  reload(): void;
}

interface Props {
  artifact: Visual;
  /** The visual fills the frame and scrolls in it. */
  fill?: boolean;
  /** It is only looked at. */
  still?: boolean;
  onHeight?: (height: number) => void;
  onState?: (state: FrameState) => void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<VisualFrameHandle>;
}

/** Runs a visual, or says why it doesn't run. */
export function VisualFrame({ artifact, fill = false, still, onHeight, onState, style, ref }: Props) {
  const host = useVisualHost({ artifact, fill, still, onHeight });
  const { web, uri, beforeLoad, generation, onMessage, reload, lose, noteTouch, shown } = host;
  const { lost, retry } = useLostReload(reload, lose);
  useImperativeHandle(ref, () => ({ reload: retry }), [retry]);

  const notice = noticeOf(host, retry);
  const tell = useSteadyCallback((state: FrameState) => onState?.(state));
  const hasNotice = notice !== null;
  useEffect(() => tell({ shown, notice: hasNotice }), [hasNotice, shown, tell]);

  return (
    <View style={[styles.box, style]} onTouchStart={noteTouch}>
      {host.gone !== 'left' && (
        <WebView
          key={generation}
          ref={web}
          uri={uri}
          beforeLoad={beforeLoad}
          onMessage={onMessage}
          onLost={lost}
          scrolls={fill}
          style={[StyleSheet.absoluteFill, notice && styles.unseen]}
        />
      )}
      {notice && <FrameNotice {...notice} />}
    </View>
  );
}

type HostState = Pick<ReturnType<typeof useVisualHost>, 'gone' | 'failure'>;

function noticeOf({ gone, failure }: HostState, retry: () => void) {
  if (gone === 'left') return { title: 'This was stopped', detail: 'It tried to open another page.' };
  if (failure !== null) return { title: "This couldn't be shown", detail: failure };
  if (gone === 'never') return { title: "This couldn't be loaded", action: { label: 'Try again', onPress: retry } };
  return null;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' }, unseen: { opacity: 0 } });
