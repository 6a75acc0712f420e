/*
 * Draws one row of a list: a leading mark, a title with its badge, a subtitle, the children, a
 * value at the end and a hint of where a press leads. The place read from ListPlaceContext is
 * handed to Lead, which turns it into a number. What useUiAction returns settles the outer shape:
 * with an action the row is wrapped in a PressBox, and without one it is returned bare.
 */
import IconArrowRight from '@tabler/icons-react-native/IconArrowRight';
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import { attr, toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { useUiAction } from '../frame/ui-action';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { usePictureAddress } from '../frame/use-picture-address';
import { CONTROL_TEXT_SCALE, TAP, type } from '../measures';
import { UiBadge } from '../pieces/badge';
import { PressBox } from '../pieces/press-box';
import { detailOf, titleOf } from '../synonyms';
import { hasWords } from '../ui-node';

import { Lead } from './lead';
import { ListPlaceContext } from './list-place';

/**
 * Keyed by the `leads` of an action. An action without it can still be pressed, but its row shows
 * no arrow.
 */
const HINTS = {
  message: { sf: 'arrow.right', fallback: IconArrowRight },
  link: { sf: 'arrow.up.right', fallback: IconArrowUpRight },
} as const;

/** How far the surface of a pressable row reaches beyond its words. */
const REACH = 8;

/**
 * Under a title the children take the detail type in a softer colour. Without a title they carry
 * the row themselves, so they get no special look.
 */
export function UiItem({ node, style }: UiPartProps) {
  const { attrs, children } = node;
  const { foreground, foregroundSoft, foregroundMuted } = useColors();
  const textOf = useUiText();
  const addressOf = usePictureAddress();
  const action = useUiAction(node);
  const place = useContext(ListPlaceContext);

  const title = textOf(titleOf(node));
  const subtitle = textOf(detailOf(node));
  const value = textOf(attrs.get('value'));
  const picture = addressOf(attr(attrs, 'image', 'avatar', 'thumbnail'));
  const tone = toneOf(attrs.get('tone'));
  const badge = textOf(attrs.get('badge'));
  // Made once for two possible spots: beside the title, or below the other words when there is no
  // title.
  const badgeView = badge ? <UiBadge tone={tone}>{badge}</UiBadge> : null;
  const isCentred = place === 0 && Boolean(picture || tone);

  // The given style lands on one view only: on this row when there is no action, else on the
  // PressBox. Applied to both, a margin in it would count twice.
  const row = (
    <View style={[styles.row, isCentred && styles.centred, !action && style]}>
      <Lead place={place} picture={picture} title={title} icon={attrs.get('icon')} tone={tone} />
      <View style={styles.words}>
        {title ? (
          <View style={styles.titleLine}>
            <Text style={[styles.title, { color: foreground }]}>{title}</Text>
            {badgeView}
          </View>
        ) : null}
        {subtitle ? <Text style={[type.subtitle, { color: foregroundMuted }]}>{subtitle}</Text> : null}
        {hasWords(children) && (
          <View style={[styles.body, Boolean(title) && styles.belowTitle]}>
            <UiChildren nodes={children} look={title ? { style: type.detail, color: foregroundSoft } : undefined} />
          </View>
        )}
        {!title && badgeView}
      </View>
      {value ? (
        <Text maxFontSizeMultiplier={CONTROL_TEXT_SCALE} style={[styles.value, { color: foreground }]}>
          {value}
        </Text>
      ) : null}
      {action?.leads && (
        <View style={styles.hint}>
          <Icon {...HINTS[action.leads]} size={15} ink="foregroundMuted" />
        </View>
      )}
    </View>
  );
  if (!action) return row;
  // The box reaches 8 points out at each side and pads the same 8 back in, so its surface goes
  // past the words while they stay in line with rows that can't be pressed.
  return (
    <PressBox action={action} node={node} place={[styles.pressPlace, style]} style={styles.press} accessibilityLabel={title}>
      {row}
    </PressBox>
  );
}

/**
 * The words take the spare width and may shrink, so long text wraps instead of pushing the value
 * out. The value itself doesn't shrink, but is held to 45% of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 11, minHeight: TAP, paddingVertical: 11 },
  centred: { alignItems: 'center' },
  words: { flex: 1, minWidth: 0 },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, minWidth: 0, fontSize: 16, lineHeight: 21, fontWeight: '500' },
  body: { gap: 6 },
  belowTitle: { marginTop: 2 },
  value: {
    flexShrink: 0,
    maxWidth: '45%',
    fontSize: 15,
    lineHeight: 21,
    fontWeight: '500',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
  // As tall as a line of the title.
  hint: { height: 21, justifyContent: 'center' },
  pressPlace: { marginHorizontal: -REACH },
  press: { paddingHorizontal: REACH, borderRadius: 10, borderCurve: 'continuous' },
});
