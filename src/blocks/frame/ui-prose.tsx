/*
 * Draws a run of texts and inline elements as paragraphs, with pictures between or beside them.
 * piecesOf cuts the nodes into pieces, gathering words until a paragraph break or a picture ends
 * the run. Prose then lays the pieces out in a column, where a picture at the side shares a row
 * with the paragraph behind it. UiProse puts a memo and a RuntimeGate around this, so that a
 * parent's render with equal nodes and an equal look stops there.
 */
import { Fragment, memo, useContext, type ReactNode } from 'react';
import { Text, useWindowDimensions, View, type TextStyle, type ViewStyle } from 'react-native';

import { passes } from '../expressions/evaluate';
import { type } from '../measures';
import { floatSide, sitsInLine, UiPictureAt, UiSidePicture, UiStandingPicture } from '../pieces/pictures';
import type { UiElement, UiNode } from '../ui-node';

import { sameNodes } from './groups';
import { drawTokens, InlineElement, useInlineEnv, type InlineEnv } from './inline';
import { PictureGuard } from './picture-guard';
import { UiAlignContext, UiCellContext } from './runtime';
import { RuntimeGate } from './runtime-gate';
import { textTokens } from './text-tokens';

/** How a container sets the words in it. */
export interface ProseLook {
  style?: TextStyle;
  color?: string;
  /** The most lines of each paragraph. */
  lines?: number;
}

interface Props {
  nodes: readonly UiNode[];
  look?: ProseLook;
}

/**
 * Compares field by field, so a look may be a fresh object each time. Its style is compared by
 * identity: one that is built anew in each render counts as a change.
 */
const sameLook = (one: ProseLook = {}, other: ProseLook = {}) =>
  one === other || (one.style === other.style && one.color === other.color && one.lines === other.lines);

/** Running text in paragraphs, with the pictures that stand in it. */
export const UiProse = memo(
  ({ nodes, look }: Props) => (
    <RuntimeGate nodes={nodes}>
      <Prose nodes={nodes} look={look} />
    </RuntimeGate>
  ),
  (before, next) => sameNodes(before.nodes, next.nodes) && sameLook(before.look, next.look),
);
UiProse.displayName = 'UiProse';

type Piece = { key: string } & (
  | { kind: 'words'; items: ReactNode[] }
  | { kind: 'picture'; src: string; alt: string }
  | { kind: 'side' | 'standing'; node: UiElement }
);

/** Keys stay the same while the words grow. */
function piecesOf(nodes: readonly UiNode[], env: InlineEnv): Piece[] {
  const pieces: Piece[] = [];
  let items: ReactNode[] = [];
  // Counts only the paragraphs that were kept. The second one is w1 however many items the first
  // has gained.
  let runs = 0;
  const endRun = () => {
    if (items.some((item) => item !== '')) {
      pieces.push({ kind: 'words', key: `w${runs}`, items });
      runs += 1;
    }
    items = [];
  };
  const add = (piece: Piece) => {
    endRun();
    pieces.push(piece);
  };

  nodes.forEach((node, index) => {
    if (node.type === 'element') {
      const { tag, id, attrs } = node;
      // A hidden element is passed over without ending the run, so the words around it stay in one
      // paragraph.
      if (!passes(attrs.get('if'), env.scope)) return;
      if (tag === 'image' && floatSide(node)) add({ kind: 'side', key: id, node });
      else if (tag === 'image' && !sitsInLine(node)) add({ kind: 'standing', key: id, node });
      else items.push(<InlineElement key={id} node={node} env={env} />);
      return;
    }
    // Only the outer ends of the whole run lose their white space; a blank between a text and an
    // inline element is kept.
    textTokens(node, env, index === 0, index === nodes.length - 1).forEach((token, place) => {
      const key = `t${index}.${place}`;
      if (token.type === 'image') add({ kind: 'picture', key, src: token.src, alt: token.alt });
      else if (token.type === 'break' && token.paragraph) endRun();
      else if (items.length > 0 || (token.type !== 'text' && token.type !== 'break'))
        items.push(<Fragment key={key}>{drawTokens([token], env)}</Fragment>);
      // A paragraph begins with its words.
      else if (token.type === 'text' && token.text.trimStart()) items.push(token.text.trimStart());
    });
  });
  endRun();
  return pieces;
}

/** From this text scale on, a paragraph has no room for a picture beside it. */
const LARGE_TEXT = 1.5;

const COLUMN: ViewStyle = { gap: 8, flexShrink: 1, maxWidth: '100%' };

function Prose({ nodes, look = {} }: Props) {
  const env = useInlineEnv(look.style?.fontSize);
  const align = useContext(UiAlignContext);
  const place = useContext(UiCellContext)?.place;
  const isLarge = useWindowDimensions().fontScale >= LARGE_TEXT;

  const pieces = piecesOf(nodes, env);
  // Later entries win: the look's colour goes over one in its style, and that over the foreground
  // colour.
  const style: TextStyle[] = [
    type.body,
    { color: env.colors.foreground, textAlign: align, maxWidth: '100%' },
    look.style ?? {},
    look.color === undefined ? {} : { color: look.color },
  ];
  // Gives false, which draws nothing, for a missing piece or one that is not words, so the piece
  // behind a side picture can be passed in unchecked.
  const words = (piece: Piece | undefined, placed?: TextStyle) =>
    piece?.kind === 'words' && (
      <Text key={piece.key} numberOfLines={look.lines} style={[style, placed]}>
        {piece.items}
      </Text>
    );

  if (pieces.length === 0) return null;
  // A lone paragraph needs no column around it, so the cell's placement goes on the text itself.
  if (pieces.length === 1 && pieces[0]?.kind === 'words') return words(pieces[0], place as TextStyle);

  const isBeside = (piece: Piece | undefined) => piece?.kind === 'side' && !isLarge;
  return (
    <View style={[COLUMN, place]}>
      {pieces.map((piece, index) => {
        // The row of the side picture before it has drawn this paragraph already. Of a side
        // picture, w0 and w1, the row holds w0, and w1 stands below it.
        if (piece.kind === 'words') return isBeside(pieces[index - 1]) ? null : words(piece);
        if (piece.kind === 'picture') return <UiPictureAt key={piece.key} src={piece.src} alt={piece.alt} />;
        if (!isBeside(piece))
          return (
            <PictureGuard key={piece.key} node={piece.node}>
              <UiStandingPicture node={piece.node} />
            </PictureGuard>
          );
        // The picture comes first in the row for both sides, and the direction alone moves it to
        // the other end.
        const flexDirection = floatSide(piece.node) === 'right' ? 'row-reverse' : 'row';
        return (
          <View key={piece.key} style={{ flexDirection, alignItems: 'flex-start', gap: 14 }}>
            <PictureGuard node={piece.node}>
              <UiSidePicture node={piece.node} />
            </PictureGuard>
            {words(pieces[index + 1], { flex: 1, minWidth: 0 })}
          </View>
        );
      })}
    </View>
  );
}
