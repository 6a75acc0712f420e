/*
 * Draws a run of words, and the elements among them, as nested native text. UiInline collects
 * scope, colours and inks into one env, which is handed down through the recursion. A text node is
 * split into tokens that are drawn one by one; an element must first pass its condition, then gets
 * a picture guard, and draws its children by the same path. Where settings apply, they are laid
 * over the tag's own style.
 */
import { Fragment, type ReactNode } from 'react';
import { Text, View, type TextStyle } from 'react-native';

import { TextLink } from '@/controls/text-link';
import { shiftedSigns } from '@/foundation/raised-signs';
import type { Palette } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';
import { MONO } from '@/foundation/theme/mono';
import { ownOrder } from '@/platform/styles';

import { flag, toneOf } from '../attributes';
import { passes } from '../expressions/evaluate';
import { fillAddress, interpolate } from '../expressions/interpolate';
import { collapseText, safeHref, type InlineNode } from '../inline-text';
import { type } from '../measures';
import { UiBadge } from '../pieces/badge';
import { hasGlyph, UiGlyph } from '../pieces/glyph';
import { inLine, inlineFit } from '../pieces/inline-fit';
import { UiInlineImage } from '../pieces/pictures';
import { isFlexibleTag, isInlineTag, isSilentTag } from '../tags';
import { setsText, textSetting } from '../text-settings';
import type { BlockInks } from '../tones';
import type { UiElement, UiNode } from '../ui-node';
import { nodeWords } from '../words';

import { PictureGuard } from './picture-guard';
import { useUiRuntime, type BlockRuntime } from './runtime';
import { textTokens } from './text-tokens';
import { useBlockInks } from './use-block-inks';
import { settingColor } from './use-setting-color';

/** What a line of words is drawn with. */
export interface InlineEnv extends Pick<BlockRuntime, 'scope' | 'live' | 'typed'> {
  /** The line's font size. */
  size: number;
  colors: Palette;
  inks: BlockInks;
}

/**
 * Calls hooks, so it belongs in a component's render; the functions below take the finished env
 * instead. Without a size the line is measured as body text.
 */
export function useInlineEnv(size: number = type.body.fontSize): InlineEnv {
  const { scope, live, typed } = useUiRuntime();
  return { scope, live, typed, size, colors: useColors(), inks: useBlockInks() };
}

/** The words of a block's part, to be put into the part's own text. */
export function UiInline({ nodes, size }: { nodes: readonly UiNode[]; size?: number }) {
  return drawNodes(nodes, useInlineEnv(size), true);
}

/** Whether an element would stand by itself if it were not in a line of words. */
const isApart = (node: UiNode | undefined) => node?.type === 'element' && !isInlineTag(node.tag) && !isFlexibleTag(node.tag);

/** With `trim` the list is a whole run. */
function drawNodes(nodes: readonly UiNode[], env: InlineEnv, trim: boolean): ReactNode[] {
  // Only the outer ends of a whole run are trimmed. Children come with `trim` false, so the space
  // in "a<b> b</b>" survives. Two neighbours that would each stand apart get a space between them,
  // or their words would run together.
  return nodes.map((node, index) => (
    <Fragment key={index}>
      {isApart(node) && isApart(nodes[index - 1]) && ' '}
      {node.type === 'element' ? (
        <InlineElement node={node} env={env} />
      ) : (
        drawTokens(textTokens(node, env, trim && index === 0, trim && index === nodes.length - 1), env)
      )}
    </Fragment>
  ));
}

/**
 * Works in turns with drawToken, which comes back here for the children of bold, italic, struck
 * and linked tokens.
 */
export const drawTokens = (tokens: readonly InlineNode[], env: InlineEnv): ReactNode[] =>
  tokens.map((token, index) => <Fragment key={index}>{drawToken(token, env)}</Fragment>);

/**
 * Code is set a little smaller than its line and rounded to whole units: a size of 16 gives 14,
 * and 15 gives 13.
 */
const codeStyle = ({ size, colors, inks }: InlineEnv): TextStyle => ({
  ...ownOrder,
  fontFamily: MONO,
  fontSize: Math.round(size * 0.875),
  backgroundColor: inks.hoverStrong,
  color: colors.foreground,
});

function drawToken(token: InlineNode, env: InlineEnv): ReactNode {
  switch (token.type) {
    case 'text':
      return token.text;
    case 'break':
      return token.paragraph ? '\n\n' : '\n';
    case 'code':
      return <Text style={codeStyle(env)}>{token.text}</Text>;
    case 'strong':
      return <Text style={{ fontWeight: '600', color: env.colors.foreground }}>{drawTokens(token.children, env)}</Text>;
    case 'em':
      return <Text style={{ fontStyle: 'italic' }}>{drawTokens(token.children, env)}</Text>;
    case 'strike':
      return <Text style={{ textDecorationLine: 'line-through' }}>{drawTokens(token.children, env)}</Text>;
    case 'image':
      return <UiInlineImage src={token.src} alt={token.alt} size={env.size} />;
    case 'link':
      return (
        <Link href={token.href} env={env}>
          {drawTokens(token.children, env)}
        </Link>
      );
  }
}

export function Link({ href, env, children }: { href: string; env: InlineEnv; children: ReactNode }) {
  return (
    <TextLink
      url={href}
      style={{ color: env.colors.foreground, textDecorationLine: 'underline', textDecorationColor: env.inks.ring }}
    >
      {children}
    </TextLink>
  );
}

/** One element in a line of words. */
export function InlineElement({ node, env }: { node: UiElement; env: InlineEnv }): ReactNode {
  // Checked before anything is mounted, so an element whose condition fails leaves neither words
  // nor pictures behind.
  if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), env.scope)) return null;
  // The guard has to be a parent of the body, because a component can't read a context value that
  // it provides itself.
  return (
    <PictureGuard node={node}>
      <InlineBody node={node} env={env} />
    </PictureGuard>
  );
}

function InlineBody({ node, env }: { node: UiElement; env: InlineEnv }): ReactNode {
  const { attrs, tag } = node;
  const { size, colors, scope } = env;
  // These three return before the children are drawn, so anything written inside them is ignored.
  if (tag === 'image') return <UiInlineImage node={node} size={size} />;
  if (tag === 'br') return '\n';
  if (tag === 'icon') return <InlineGlyph node={node} size={size} />;

  const children = drawNodes(node.children, env, false);
  const setting = textSetting(attrs);
  const color = settingColor(setting, colors, env.inks);
  // The colour is added only if there is one. `set` comes last in the style lists below and wins,
  // so `b` and `small` keep their own colour unless the element names another.
  const set: TextStyle = color ? { ...setting.style, color } : setting.style;

  switch (tag) {
    case 'b':
      return <Text style={[{ fontWeight: '600', color: colors.foreground }, set]}>{children}</Text>;
    case 'i':
      return <Text style={[{ fontStyle: 'italic' }, set]}>{children}</Text>;
    case 'u':
      return <Text style={[{ textDecorationLine: 'underline' }, set]}>{children}</Text>;
    case 's':
      return <Text style={[{ textDecorationLine: 'line-through' }, set]}>{children}</Text>;
    case 'code':
    case 'kbd':
      return <Text style={codeStyle(env)}>{children}</Text>;
    case 'small':
      return <Text style={[{ fontSize: size - 2, color: colors.foregroundMuted }, set]}>{children}</Text>;
    case 'sub':
    case 'sup':
      // Takes the words and not the drawn children, since the signs themselves are exchanged: the
      // 2 in H<sub>2</sub>O becomes ₂. Styles of elements inside are lost by this.
      return shiftedSigns(tag, interpolate(collapseText(nodeWords(node.children)), scope).trim());
    case 'mark':
      // Without a tone of its own the mark is yellow.
      return <Text style={{ backgroundColor: env.inks.tones[setting.tone ?? 'yellow'].soft }}>{children}</Text>;
    case 'a': {
      // The address is filled in first and checked afterwards, so the check also covers what the
      // values put into it. If it is refused, the words stay and only the link is dropped.
      const href = safeHref(fillAddress(attrs.get('href') ?? '', scope));
      return href ? (
        <Link href={href} env={env}>
          {children}
        </Link>
      ) : (
        children
      );
    }
    case 'badge':
      return (
        <UiBadge inline={size} tone={setting.tone} solid={attrs.get('tone') === 'solid' || flag(attrs, 'solid')}>
          {children}
        </UiBadge>
      );
    default:
      // Other tags, unknown ones included, show their children, with a text around them only if
      // the attributes set something for it.
      return setsText(attrs) ? <Text style={set}>{children}</Text> : children;
  }
}

function InlineGlyph({ node: { attrs }, size }: { node: UiElement; size: number }) {
  const name = attrs.get('name');
  const side = inlineFit(size);
  // A name without a glyph draws nothing, not even an empty box that would leave a gap in the
  // line.
  if (!hasGlyph(name)) return null;
  return (
    <View style={[inLine(side, size), { width: side, height: side }]}>
      <UiGlyph name={name} size={side} tone={toneOf(attrs.get('tone'))} />
    </View>
  );
}
