import { memo, useState } from 'react';
import { View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';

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

/** One part of a reply. How it comes and goes is settled when it is first drawn. */
export const ReplyPart = memo(function ReplyPart({ gap, folded, ...content }: Props) {
  const { item, live, arriving } = content;
  const [glides] = useState(() => arriving && glidesIn(item));
  const [folds] = useState(() => live && (item.type === 'text' || item.type === 'run'));
  const space = gap > 0 && { marginTop: gap };
  const shown = <PartContent {...content} />;

  if (folds) {
    // The space goes with the part.
    return (
      <Collapsible open={!folded} closeMs={FOLD_MS} bleed={item.type === 'run' ? STEP_ROW_BLEED : 0}>
        <View style={space}>{shown}</View>
      </Collapsible>
    );
  }
  if (folded) return null;
  if (glides) {
    return (
      <View style={space}>
        <GlideBox>{shown}</GlideBox>
      </View>
    );
  }
  return fadesIn(item) ? <Arriving style={space}>{shown}</Arriving> : <View style={space}>{shown}</View>;
});
