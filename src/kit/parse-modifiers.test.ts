/*
 * Checks how a list of modifiers becomes layers, handed-down values and the shared empty result.
 * The tables go through `parse`, which fixes the light palette, and compare either the layers'
 * styles or `env`. Order within a list matters: the same two modifiers swapped can give one box or
 * two.
 */
import { describe, expect, it } from 'vitest';

import { palettes } from '@/foundation/theme/palettes';

import {
  accessibilityAddTraits,
  background,
  bold,
  clipShape,
  contentShape,
  disabled,
  font,
  foregroundStyle,
  frame,
  hidden,
  lineLimit,
  opacity,
  padding,
  shapes,
  type Modifiers,
} from './modifiers';
import { NO_MODIFIERS, parseModifiers } from './parse-modifiers';

const parse = (modifiers: Modifiers, isDisabled = false) => parseModifiers(modifiers, palettes.light, isDisabled);
/**
 * Keeps the styles alone, innermost first. Growth and alignment are dropped here, so growth has a
 * test of its own below.
 */
const boxes = (modifiers: Modifiers) => parse(modifiers).layers.map(({ style }) => style);

const sides = (size: number) => ({ paddingTop: size, paddingBottom: size, paddingLeft: size, paddingRight: size });
const round = (borderRadius: number) => ({ borderRadius, borderCurve: 'continuous' });

describe('boxes', () => {
  // A ground may join a layer that holds a padding, which gives one box; a padding may not join
  // one that holds a ground, which gives two. Two paddings of 8 share a layer and make 16. A
  // ground without a colour returns before a layer is made, so the list stays empty.
  it.each<[string, Modifiers, object[]]>([
    ['a ground after a padding covers it', [padding({ horizontal: 16 }), background('red')], [{ paddingLeft: 16, paddingRight: 16, backgroundColor: 'red' }]],
    ['a padding after a ground lies outside', [background('red'), padding({ all: 4 })], [{ backgroundColor: 'red' }, sides(4)]],
    ['paddings add up', [padding({ vertical: 8 }), padding({ vertical: 8 })], [{ paddingTop: 16, paddingBottom: 16 }]],
    ['a bare padding', [padding()], [sides(16)]],
    ['0 is a padding', [padding({ all: 10, top: 0 })], [{ ...sides(10), paddingTop: 0 }]],
    ['a given size wins over limits', [frame({ width: 40, maxWidth: Infinity })], [{ width: 40 }]],
    ['a given height leaves the width free', [frame({ height: 22, minWidth: 40, minHeight: 9 })], [{ height: 22, minWidth: 40 }]],
    ['a circle joins its frame', [frame({ width: 40, height: 40 }), clipShape('circle')], [{ width: 40, height: 40, overflow: 'hidden', ...round(9999) }]],
    ['a rounded ground', [background('red', shapes.roundedRectangle({}))], [{ backgroundColor: 'red', ...round(8) }]],
    ['opacities multiply', [opacity(0.5), opacity(0.5), hidden(false)], [{ opacity: 0.25 }]],
    ['no colour, no layer', [{ ...background('red'), style: undefined as never }], []],
  ])('%s', (_name, modifiers, expected) => expect(boxes(modifiers)).toEqual(expected));
});

it('spans its parent at a given height', () => {
  const [box] = parse([frame({ maxWidth: Infinity, height: 22 })]).layers;
  // Infinity never reaches the style: it turns into `growWidth`, next to the fixed height.
  expect(box).toMatchObject({ style: { height: 22 }, growWidth: true });
});

describe('what is handed down', () => {
  // `bold` sets a whole font, so the title before it gives way to body text of size 17. In the
  // last row one modifier is ignored and the other goes to `a11y`, which leaves `env` undefined.
  it.each<[string, Modifiers, object | undefined]>([
    ['a shade', [foregroundStyle({ type: 'hierarchical', style: 'tertiary' })], { ink: 'rgba(13, 13, 13, 0.32)' }],
    ['no colour at all', [foregroundStyle('clear')], { ink: 'transparent' }],
    ['a number of lines', [lineLimit({ min: 3, max: 12 })], { lineLimit: 12 }],
    ['a size', [font({ size: 15 })], { font: expect.objectContaining({ size: 15, lineHeight: 20 }) }],
    ['bold body text', [font({ textStyle: 'title' }), bold()], { font: expect.objectContaining({ size: 17, weight: '700' }) }],
    ['nothing', [contentShape(shapes.rectangle()), accessibilityAddTraits(['isSelected'])], undefined],
  ])('%s', (_name, modifiers, expected) => expect(parse(modifiers).env).toEqual(expected));

  it('switches nothing on in what is switched off', () => {
    expect(parse([disabled()]).env).toEqual({ disabled: true });
    // The surroundings are off already, so `disabled(false)` changes nothing and hands nothing
    // down.
    expect(parse([disabled(false)], true).env).toBeUndefined();
  });
});

it('shares one empty result', () => expect(parse([])).toBe(NO_MODIFIERS));
