import type { Token } from 'marked';
import { memo, useLayoutEffect, useMemo, useState, type ComponentProps } from 'react';
import { View, type ViewStyle } from 'react-native';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { beginDrawing, blocksThatFade, createFadeClock, endDrawing, type FadePace } from './fade-clock';
import { createBlockLexer, lastContentIndex, lexBlocks, lexCutOff } from './lexer';
import { drawsNothing, ProseBlock } from './prose-blocks';
import { gaps } from './text-shapes';

interface BodyProps {
  text: string;
  /** The text still grows. */
  live: boolean;
  /** The text was stopped while it grew. It has all its words, but no marks that are half written. */
  cutOff?: boolean;
  /** New words fade in. */
  reveal: boolean;
  /** The text began after the view came on screen. */
  fresh?: boolean;
  pace?: FadePace;
  /** Pull-request text. */
  codeAnswer?: boolean;
}

interface Props extends BodyProps {
  /** Another id is another text, which starts afresh. */
  id: string;
}

/** A Markdown text as native blocks, also while it streams in. */
export const Prose = memo(function Prose({ id, ...body }: Props) {
  return <ProseBody key={id} {...body} />;
});

/** The blocks of a text. Those of a growing text stay the same objects once they are finished. */
function useMarkdownBlocks(text: string, live: boolean, codeAnswer = false, cutOff = false): Token[] {
  const [lexGrowing] = useState(() => createBlockLexer(codeAnswer));
  const lex = live ? lexGrowing : cutOff ? lexCutOff : lexBlocks;
  return useMemo(() => lex(text), [lex, text]);
}

function ProseBody(props: BodyProps) {
  // The clock changes with every drawing, also when nothing else does.
  'use no memo';
  const { text, live, cutOff, reveal, fresh = true, pace = 'calm', codeAnswer = false } = props;
  const blocks = useMarkdownBlocks(text, live, codeAnswer, cutOff);
  const isReduced = useReducedMotion();
  const [clock] = useState(createFadeClock);

  beginDrawing(clock, { text, moves: live || reveal, revealing: reveal && !isReduced, fresh, pace });
  useLayoutEffect(() => endDrawing(clock));

  const last = lastContentIndex(blocks);
  const beforeLast = lastContentIndex(blocks.slice(0, Math.max(last, 0)));
  const fades = blocksThatFade(clock, Math.max(beforeLast, 0));
  const definitions = live ? '' : definitionsIn(blocks);
  const drawn = blocks.map((block, index) => ({ block, index })).filter(({ block }) => !drawsNothing(block));

  return (
    <View>
      {drawn.map(({ block, index }, place) => (
        <SpacedBlock
          key={index}
          gap={gapBetween(drawn[place - 1]?.block, block)}
          block={block}
          codeAnswer={codeAnswer}
          settled={!live || index < last}
          fade={fades(index) ? clock : undefined}
          path={String(index)}
          definitions={definitions}
        />
      ))}
    </View>
  );
}

/** Left alone while its token stays the same: in a long reply even the views around the blocks would add up. */
export const SpacedBlock = memo(function SpacedBlock({ gap, ...block }: ComponentProps<typeof ProseBlock> & { gap: ViewStyle }) {
  return (
    <View style={gap}>
      <ProseBlock {...block} />
    </View>
  );
});

/** A link that streams before its definition is resolved only when the whole text is read at the end. */
export const definitionsIn = (blocks: readonly Token[]) =>
  blocks.map((block) => (block.type === 'def' ? block.raw : '')).join('');

export function gapBetween(above: Token | undefined, block: Token) {
  if (!above) return gaps.none;
  if (block.type === 'heading') return gaps.heading;
  return above.type === 'heading' ? gaps.afterHeading : gaps.block;
}
