import { useEffect, useImperativeHandle, useSyncExternalStore, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useLostReload } from '@/foundation/lost-reload';
import { secretField } from '@/platform/secret-field';
import { useSteadyCallback } from '@/platform/steady-callback';
import { WebView } from '@/platform/web-view';

import { FrameNotice } from '../frame-notice';
import type { Gone } from './protocol';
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

export type TitledVisual = Visual & { title: string };

interface Props {
  artifact: TitledVisual;
  /** The visual fills the frame and scrolls in it. */
  fill?: boolean;
  /** It is only looked at. */
  still?: boolean;
  onHeight?: (height: number) => void;
  /** The person has pressed or typed something in it. */
  onTouched?: () => void;
  onState?: (state: FrameState) => void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<VisualFrameHandle>;
}

/**
 * Runs a visual, or says why it doesn't run. None runs while the person types a secret: a browser can't keep a page from taking
 * the focus, so the first letter would be the page's.
 */
export const VisualFrame = (props: Props) =>
  !useSyncExternalStore(secretField.subscribe, secretField.isTyped, () => false) && <RunningFrame {...props} />;

function RunningFrame({ artifact, fill = false, still, onHeight, onTouched, onState, style, ref }: Props) {
  const host = useVisualHost({ artifact, fill, still, onHeight, onTouched });
  const { web, uri, beforeLoad, generation, onMessage, reload, lose, end, noteTouch, shown } = host;
  const { lost, retry } = useLostReload(reload, lose);
  useImperativeHandle(ref, () => ({ reload: retry }), [retry]);

  const notice = noticeOf(host, retry);
  const tell = useSteadyCallback((state: FrameState) => onState?.(state));
  const hasNotice = notice !== null;
  useEffect(() => tell({ shown, notice: hasNotice }), [hasNotice, shown, tell]);
  useEffect(() => () => tell(NOTHING_SHOWN), [tell]);

  return (
    <View style={[styles.box, style]} onTouchStart={noteTouch}>
      {!(host.gone && host.gone in STOPPED) && (
        <WebView
          key={generation}
          ref={web}
          name={artifact.title}
          uri={uri}
          beforeLoad={beforeLoad}
          onMessage={onMessage}
          onLost={lost}
          onUnruly={end}
          scrolls={fill}
          style={[StyleSheet.absoluteFill, notice && styles.unseen]}
        />
      )}
      {notice && <FrameNotice {...notice} />}
    </View>
  );
}

const STOPPED: { [reason in Gone]?: string } = {
  left: 'It tried to open another page.',
  stuck: 'It had stopped answering.',
  thief: 'It reached for what you were typing.',
};

type HostState = Pick<ReturnType<typeof useVisualHost>, 'gone' | 'failure'>;

function noticeOf({ gone, failure }: HostState, retry: () => void) {
  if (gone && gone in STOPPED) {
    const action = gone === 'thief' ? undefined : { label: 'Start again', onPress: retry };
    return { title: 'This was stopped', detail: STOPPED[gone], action };
  }
  if (failure !== null) return { title: "This couldn't be shown", detail: failure };
  if (gone === 'never') return { title: "This couldn't be loaded", action: { label: 'Try again', onPress: retry } };
  return null;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' }, unseen: { opacity: 0 } });
