import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';

import { useLiveFrame } from './use-live-frame';
import { VisualCover } from './visual-cover';
import { NOTHING_SHOWN, VisualFrame, type TitledVisual } from './visual-frame';

interface Props {
  artifact: TitledVisual;
  ground: 'surface' | 'background';
  /** The preview is up, each time that it is. */
  onReady: () => void;
  /** The preview takes the place of rolling code. */
  afterCode?: boolean;
}

/** The running page, only to be looked at, unless it has failed and can be tried again. */
export function PagePreview({ artifact, ground, onReady, afterCode = false }: Props) {
  const box = useRef<View>(null);
  const [state, setState] = useState(NOTHING_SHOWN);
  const { isOn } = useLiveFrame(true, box, state.notice);
  if (!isOn && state !== NOTHING_SHOWN) setState(NOTHING_SHOWN);
  const isShown = state.shown || state.notice;
  const tellReady = useSteadyCallback(onReady);
  useEffect(() => {
    if (isShown) tellReady();
  }, [isShown, tellReady]);

  return (
    <View ref={box} collapsable={false} aria-hidden={!state.notice} style={[styles.preview, !state.notice && styles.untouched]}>
      {isOn && <VisualFrame artifact={artifact} fill still onState={setState} style={StyleSheet.absoluteFill} />}
      <VisualCover covering={!isShown} ground={ground} afterCode={afterCode} />
    </View>
  );
}

const styles = StyleSheet.create({ preview: { flex: 1 }, untouched: { pointerEvents: 'none' } });
