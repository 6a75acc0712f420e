/*
 * Draws a card from up to three parts, in this order: a cover picture, a head with title and
 * subtitle, and a body with the children. UiCard works out first which parts exist, because the
 * margins between them depend on their neighbours. The body tells its descendants through context
 * that they stand on a surface and how their text is aligned. The finished content goes into a
 * PressBox if the element has an action, and into a plain View otherwise.
 */
import { useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { attr, toneOf } from '../attributes';
import { alignmentOf } from '../frame/alignments';
import { UiAlignContext, UiSurfaceContext, type UiPartProps } from '../frame/runtime';
import { useUiAction } from '../frame/ui-action';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { usePictureAddress } from '../frame/use-picture-address';
import { DISPLAY_TEXT_SCALE, GAPS, STACK_GAP, type } from '../measures';
import { hasGlyph, UiGlyph, UiGlyphTile } from '../pieces/glyph';
import { useCardLook } from '../pieces/own-card';
import { UiPictureAt } from '../pieces/pictures';
import { PressBox } from '../pieces/press-box';
import { detailOf, titleOf } from '../synonyms';
import { hasWords, type UiElement } from '../ui-node';

/** From the cover to what follows it on a card. */
const BELOW_COVER = 14;
/**
 * Applies only when a head and a body are both there; a body without a head starts with no extra
 * margin.
 */
const BELOW_HEAD = 12;

export function UiCard({ node, style }: UiPartProps) {
  const { attrs, children } = node;
  const textOf = useUiText();
  const addressOf = usePictureAddress();
  const action = useUiAction(node);
  const { isWell, padding, look } = useCardLook();
  // Read so that a card without an alignment of its own passes on the text alignment around it,
  // since the provider in the body would otherwise replace it with nothing.
  const inherited = useContext(UiAlignContext);
  const align = alignmentOf(attrs.get('align'));

  const title = textOf(titleOf(node));
  const subtitle = textOf(detailOf(node));
  const cover = addressOf(attr(attrs, 'image', 'cover'));
  // An empty title or subtitle counts as missing, so it leaves no blank head behind.
  const hasHead = Boolean(title || subtitle);
  const hasBody = hasWords(children);
  // The cover is the whole card. Its bottom margin then turns negative as well, and all four
  // corners are rounded instead of the top two.
  const isAlone = !hasHead && !hasBody;

  // The cover cancels the card's padding with negative margins to reach the edges: with a padding
  // of 16 it gets -16 at the top and sides. Below it comes the padding again in a well, or
  // BELOW_COVER elsewhere.
  const content = (
    <>
      {cover && (
        <View
          style={[
            styles.cover,
            { marginTop: -padding, marginHorizontal: -padding, marginBottom: isWell ? padding : BELOW_COVER },
            { borderTopLeftRadius: look.borderRadius, borderTopRightRadius: look.borderRadius },
            isAlone && { marginBottom: -padding, borderRadius: look.borderRadius },
          ]}
        >
          <UiPictureAt src={cover} alt={title ?? ''} ratio={16 / 9} radius={0} />
        </View>
      )}
      {hasHead && <CardHead node={node} title={title} subtitle={subtitle} />}
      {hasBody && (
        <View
          style={[
            { gap: GAPS.get(attrs.get('gap') ?? '') ?? STACK_GAP, alignItems: align?.items },
            hasHead && { marginTop: BELOW_HEAD },
          ]}
        >
          <UiSurfaceContext value={true}>
            <UiAlignContext value={align?.text ?? inherited}>
              <UiChildren nodes={children} />
            </UiAlignContext>
          </UiSurfaceContext>
        </View>
      )}
    </>
  );
  // The caller's style goes to PressBox as its place, apart from the look of the card, while the
  // plain View merges both, with the caller's style last so that it wins.
  return action ? (
    <PressBox action={action} node={node} place={style} style={[look, { padding }]} accessibilityLabel={title}>
      {content}
    </PressBox>
  ) : (
    <View style={[look, { padding }, style]}>{content}</View>
  );
}

interface HeadProps {
  node: UiElement;
  title?: string;
  subtitle?: string;
}

/**
 * Rendered only when there is a title or a subtitle, so an icon alone brings no head. With a tone
 * the icon becomes a coloured tile, without one a small muted glyph.
 */
function CardHead({ node: { attrs }, title, subtitle }: HeadProps) {
  const { foreground, foregroundMuted } = useColors();
  const icon = attrs.get('icon');
  // The tone counts only if the icon can be drawn; otherwise the tile would be chosen with no
  // glyph to put in it.
  const tone = hasGlyph(icon) ? toneOf(attrs.get('tone')) : undefined;
  const isCentred = attrs.get('align') === 'center';
  return (
    <View style={[styles.head, tone && styles.tiled, isCentred && styles.centred]}>
      {tone ? (
        <UiGlyphTile name={icon} tone={tone} />
      ) : (
        hasGlyph(icon) && (
          <View style={styles.glyph}>
            <UiGlyph name={icon} size={16} ink="foregroundMuted" />
          </View>
        )
      )}
      <View style={isCentred ? styles.centredWords : styles.words}>
        {title ? (
          <Text
            maxFontSizeMultiplier={DISPLAY_TEXT_SCALE}
            style={[type.title, { color: foreground }, isCentred && styles.centredText]}
          >
            {title}
          </Text>
        ) : null}
        {subtitle ? (
          <Text style={[type.subtitle, { color: foregroundMuted }, isCentred && styles.centredText]}>{subtitle}</Text>
        ) : null}
      </View>
    </View>
  );
}

/**
 * The cover clips its content because the picture itself is drawn with radius 0. Centred words
 * have a maximum width instead of flex: 1, which in a column would act on the height.
 */
const styles = StyleSheet.create({
  cover: { overflow: 'hidden', borderCurve: 'continuous' },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  tiled: { alignItems: 'center', gap: 10 },
  centred: { flexDirection: 'column', alignItems: 'center' },
  glyph: { marginTop: 2 },
  words: { flex: 1, minWidth: 0 },
  centredWords: { maxWidth: '100%' },
  centredText: { textAlign: 'center' },
});
