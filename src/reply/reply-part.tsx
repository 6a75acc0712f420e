import { createContext, memo, useContext, useEffect, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Collapsible } from '@/controls/collapsible';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import { smoothOut } from '@/foundation/motion';

import { Arriving } from './arriving';
import { GlideBox } from './glide-box';
import { PartContent, type PartContentProps } from './part-content';
import { fadesIn, glidesIn } from './reply-parts';

/** In step with the row that takes the place of the work. */
const FOLD_MS = 320;

interface Props extends PartContentProps {
  /** The space above it. */
  gap: number;
  /** It is put away with the work of a finished reply. */
  folded: boolean;
}

/** Hands a part's content past its boxes, so that they are left alone while it grows. */
const ContentContext = createContext<PartContentProps | null>(null);

/** One part of a reply. How it comes and goes is settled when it is first drawn. */
export const ReplyPart = memo(function ReplyPart({ gap, folded, ...content }: Props) {
  const { item, live, arriving } = content;
  const [glides] = useState(() => arriving && glidesIn(item));
  const [folds] = useState(() => live && (item.type === 'text' || item.type === 'run'));
  return (
    <ContentContext value={content}>
      <PartBox
        gap={gap}
        folded={folded}
        folds={folds}
        bleed={item.type === 'run' ? STEP_ROW_BLEED : 0}
        entrance={glides ? 'glide' : fadesIn(item) ? 'fade' : 'none'}
      />
    </ContentContext>
  );
});

interface BoxProps extends Pick<Props, 'gap' | 'folded'> {
  /** It closes when it is put away. */
  folds: boolean;
  bleed: number;
  entrance: 'glide' | 'fade' | 'none';
}

const PartBox = memo(function PartBox({ gap, folded, folds, bleed, entrance }: BoxProps) {
  const shown = <BoxedContent />;
  if (folds) {
    // The space goes with the part.
    return (
      <Collapsible open={!folded} closeMs={FOLD_MS} bleed={bleed}>
        <View style={gap > 0 && { marginTop: gap }}>{shown}</View>
      </Collapsible>
    );
  }
  if (folded) return null;
  return (
    <Spaced gap={gap}>
      {entrance === 'glide' ? <GlideBox>{shown}</GlideBox> : entrance === 'fade' ? <Arriving>{shown}</Arriving> : shown}
    </Spaced>
  );
});

function BoxedContent() {
  const content = useContext(ContentContext);
  return content && <PartContent {...content} />;
}

/** Keeps its distance from what stands above. When that is put away, another distance comes in step with it. */
function Spaced({ gap, children }: { gap: number; children: ReactNode }) {
  const space = useSharedValue(gap);
  useEffect(() => {
    if (space.get() !== gap) space.set(withTiming(gap, { duration: FOLD_MS, easing: smoothOut }));
  }, [space, gap]);
  const spaced = useAnimatedStyle(() => ({ marginTop: space.get() }));
  return <Animated.View style={spaced}>{children}</Animated.View>;
}
