import IconSquare from '@tabler/icons-react-native/IconSquare';
import IconSquareCheckFilled from '@tabler/icons-react-native/IconSquareCheckFilled';
import type { Token, Tokens } from 'marked';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { SideScroll } from '@/controls/side-scroll';
import { Surface } from '@/controls/surface';
import { decodeReferences } from '@/foundation/character-references';
import { Icon } from '@/foundation/icon';
import { PROSE_SCALE, useTextScale } from '@/foundation/theme/text-scale';
import { layoutDirection, textSide } from '@/platform/layout-direction';
import { saidAs } from '@/platform/said-as';

import { CodeBlock } from './code-block';
import type { FadeClock } from './fade-clock';
import { useInk } from './inks';
import { stripTags } from './lexer/markup';
import { displayMath, listNumbers, readingDirection } from './markup-text';
import { picturesOnly, ProseImages } from './prose-images';
import { ProseText } from './prose-text';
import { SelectableText } from './selectable-text';
import { TableBlock } from './table-block';
import { DENSE_SCALE, roleScale, shape, type TextRole } from './text-shapes';

/** What a block hands down to the blocks inside it. */
interface Inherited {
  /** The block will not change any more. */
  settled: boolean;
  fade?: FadeClock;
  soft?: boolean;
  /** How deep the block stands in lists. */
  depth?: number;
  /** The direction of the list or quote around the block: its words stay beside their mark, whichever way they run. */
  within?: 'ltr' | 'rtl';
  /** The prose is pull-request text, which is set smaller. */
  codeAnswer?: boolean;
  /** The sources of the link definitions that the text's links were resolved with. */
  definitions?: string;
}

interface BlockProps extends Inherited {
  block: Token;
  /** The place of the block: the index of its top-level block, and the way down from there. */
  path: string;
}

type Of<T> = Omit<BlockProps, 'block'> & { block: T };

/** A fence or an indent. Nothing but code looks different once it is settled. */
const mayHoldCode = (raw: string) => /```|~~~|\t| {4}/.test(raw);

/**
 * A reply that grows hands over new tokens all the time, so their sources are compared. A block that only loses its
 * clock has nothing left to fade and looks the same.
 */
const looksTheSame = (before: BlockProps, after: BlockProps) =>
  before.block.type === after.block.type &&
  before.block.raw === after.block.raw &&
  before.codeAnswer === after.codeAnswer &&
  (before.settled === after.settled || !mayHoldCode(after.block.raw)) &&
  (before.fade === after.fade || !after.fade) &&
  before.path === after.path &&
  before.soft === after.soft &&
  before.depth === after.depth &&
  before.within === after.within &&
  before.definitions === after.definitions;

const isBlank = (token: Token): boolean =>
  token.type === 'html' ? stripTags(token.text).trim() === '' : token.type === 'text' && token.raw.trim() === '';

/** Whether nothing of a block is seen: only tags or a comment, or no words yet. */
export function drawsNothing(block: Token): boolean {
  switch (block.type) {
    case 'space':
    case 'def':
    case 'checkbox':
      return true;
    case 'html':
      return isBlank(block);
    case 'paragraph':
    case 'heading':
      return (block.tokens ?? []).every(isBlank);
    case 'blockquote':
      return (block.tokens ?? []).every(drawsNothing);
    default:
      return false;
  }
}

/** One block of Markdown as native views. */
export const ProseBlock = memo(function ProseBlock(props: BlockProps) {
  const block = props.block as Tokens.Generic;
  const { settled, fade, path, soft, codeAnswer, within } = props;

  const align = within && readingDirection(block.raw) !== within ? textSide(within) : undefined;
  const words = (tokens: readonly Token[] | undefined, role: TextRole = wordsRole(codeAnswer)) => (
    <ProseText tokens={tokens} role={role} soft={soft} align={align} fade={fade} fadeKey={path} />
  );
  const plainWords = (text: string) => words([{ type: 'text', raw: text, text }]);

  if (drawsNothing(block)) return null;
  switch (block.type) {
    case 'paragraph':
    case 'text': {
      const math = displayMath(block.raw);
      if (math !== null) return <MathBlock source={math} />;
      const images = picturesOnly(block.tokens ?? []);
      if (images) return <ProseImages images={images} />;
      return block.tokens?.length ? words(block.tokens) : plainWords(block.text);
    }
    case 'heading':
      return words(block.tokens, HEADINGS[block.depth - 1] ?? 'h4');
    case 'code':
      return <CodeBlock code={block.text} lang={block.lang} settled={settled} codeAnswer={codeAnswer} />;
    case 'list':
      return <ListBlock {...props} block={block as Tokens.List} />;
    case 'blockquote':
      return <QuoteBlock {...props} block={block as Tokens.Blockquote} />;
    case 'table':
      return <TableBlock table={block as Tokens.Table} fade={fade} path={path} definitions={props.definitions} />;
    case 'hr':
      return <Rule />;
    case 'html':
      // Its lines are those that it asks for.
      return words([{ type: 'escape', raw: block.raw, text: decodeReferences(stripTags(block.text).trim()) }]);
    default:
      return block.tokens?.length ? words(block.tokens) : plainWords(block.raw.trim());
  }
}, looksTheSame);

const wordsRole = (codeAnswer = false) => (codeAnswer ? 'compact' : 'body');

const HEADINGS: readonly TextRole[] = ['h1', 'h2', 'h3'];

export function Rule() {
  return <View style={[styles.rule, useInk().rule]} />;
}

/** Math shows as its source. */
const MathBlock = memo(function MathBlock({ source }: { source: string }) {
  const ink = useInk();
  return (
    <Surface inset style={layoutDirection('ltr')}>
      <SideScroll style={styles.math}>
        <SelectableText scale={DENSE_SCALE} style={[shape.math, ink.soft]}>
          {source || ' '}
        </SelectableText>
      </SideScroll>
    </Surface>
  );
});

function QuoteBlock({ block, path, ...inherited }: Of<Tokens.Blockquote>) {
  const ink = useInk();
  const direction = readingDirection(block.raw);
  return (
    <View style={[layoutDirection(direction), styles.quote]}>
      <View style={[styles.quoteBar, ink.quoteBar]} />
      <View style={[styles.body, { gap: 12 }]}>
        {block.tokens.map((child, index) =>
          child.type === 'space' ? null : (
            <ProseBlock key={index} {...inherited} soft within={direction} block={child} path={`${path}>${index}`} />
          ),
        )}
      </View>
    </View>
  );
}

const BULLETS = ['•', '◦', '▪'] as const;

function ListBlock({ block: list, path, depth = 0, ...inherited }: Of<Tokens.List>) {
  const scale = useTextScale(PROSE_SCALE);
  const numbers = list.ordered ? listNumbers(list) : [];
  const digits = String(Math.max(...numbers)).length;
  const room = list.ordered ? 14 + 9.5 * digits : 22;
  const markerWidth = (list.items.some((item) => item.task) ? Math.max(room, 24) : room) * scale;
  // The sign in a ticked box is no letter.
  const direction = readingDirection(list.items[0]?.task ? list.raw.replace(/\[x\]/i, '') : list.raw);
  const gap = list.loose ? 12 : 6;
  return (
    <View role="list" style={[layoutDirection(direction), { gap }]}>
      {list.items.map((item, index) => (
        <ListItem
          key={index}
          {...inherited}
          item={item}
          number={numbers[index] ?? null}
          markerWidth={markerWidth}
          direction={direction}
          gap={gap}
          depth={depth}
          path={`${path}.${index}`}
        />
      ))}
    </View>
  );
}

interface ItemProps extends Inherited {
  item: Tokens.ListItem;
  /** None in a list of bullets. */
  number: number | null;
  markerWidth: number;
  direction: 'ltr' | 'rtl';
  /** Between the blocks of the item. */
  gap: number;
  depth: number;
  path: string;
}

/** Lists deeper than this are not set in any further, so that their words keep their width. */
const DEEPEST_INDENT = 5;

/** Between a number and its words. */
const NUMBER_GAP = 7;

/** The finished items of a growing list stay the same objects, and are left alone. */
const ListItem = memo(function ListItem({ item, number, markerWidth, direction, gap, depth, path, ...inherited }: ItemProps) {
  const ink = useInk();
  const isNumbered = number !== null && !item.task;
  const role = wordsRole(inherited.codeAnswer);
  return (
    <View role="listitem" style={[styles.item, isNumbered && styles.numbered]}>
      <View style={isNumbered ? [styles.number, { width: markerWidth - NUMBER_GAP }] : [styles.bullet, { width: markerWidth }]}>
        {item.task ? (
          <TaskBox checked={item.checked ?? false} role={role} />
        ) : (
          <Text
            selectable={false}
            maxFontSizeMultiplier={roleScale(role)}
            style={[shape[role], ink.muted, styles.mark, { writingDirection: direction }]}
          >
            {number === null ? BULLETS[depth % BULLETS.length] : `${number}.`}
          </Text>
        )}
      </View>
      <View style={[styles.body, { gap }]}>
        {item.tokens.map((child, index) => {
          const block = (
            <ProseBlock key={index} {...inherited} within={direction} block={child} depth={depth + 1} path={`${path}.${index}`} />
          );
          const stays = child.type === 'list' && depth >= DEEPEST_INDENT;
          return stays ? <View key={index} style={{ marginStart: -markerWidth }}>{block}</View> : block;
        })}
      </View>
    </View>
  );
});

function TaskBox({ checked, role }: { checked: boolean; role: 'body' | 'compact' }) {
  const scale = useTextScale(roleScale(role));
  return (
    <View
      {...saidAs(checked ? 'Done' : 'To do')}
      style={{ height: shape[role].lineHeight * scale, justifyContent: 'center' }}
    >
      {checked ? (
        <Icon sf="checkmark.square.fill" fallback={IconSquareCheckFilled} size={17 * scale} ink="foregroundSoft" />
      ) : (
        <Icon sf="square" fallback={IconSquare} size={17 * scale} ink="foregroundMuted" />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1, minWidth: 0 },
  rule: { height: StyleSheet.hairlineWidth, marginVertical: 6 },
  math: { paddingHorizontal: 14, paddingVertical: 12 },
  quoteBar: { width: 2, borderRadius: 1 },
  quote: { flexDirection: 'row', gap: 14 },
  item: { flexDirection: 'row' },
  numbered: { gap: NUMBER_GAP },
  number: { alignItems: 'flex-end' },
  bullet: { alignItems: 'flex-start', paddingHorizontal: 3 },
  mark: { fontVariant: ['tabular-nums'] },
});
