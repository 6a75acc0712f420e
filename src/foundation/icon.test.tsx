/*
 * Renders the fallback drawing of `Icon` and reads size, colour and stroke from its svg, first for
 * fixed colours, then while the appearance changes.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { act, render } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, it } from 'vitest';

import { chooseAppearance } from './appearance';
import { Icon } from './icon';

function drawn(props: Partial<ComponentProps<typeof Icon>>) {
  const { container } = render(<Icon sf="checkmark" fallback={IconCheck} {...props} />);
  // Reads the svg anew at each call, so one rendering can be checked before and after a change of
  // appearance.
  return () => {
    const glyph = container.querySelector('svg');
    return ['width', 'stroke', 'stroke-width'].map((name) => glyph?.getAttribute(name));
  };
}

it('draws the fallback glyph in the weight of the symbol', () => {
  expect(drawn({ color: '#ff0000', weight: 'semibold' })()).toEqual(['22', '#ff0000', '2.5']);
  // `black` has no stroke width of its own and gets 2.
  expect(drawn({ color: '#ff0000', weight: 'black', size: 12 })()).toEqual(['12', '#ff0000', '2']);
});

it('follows the palette rather than a colour of its own', () => {
  act(() => chooseAppearance('light'));
  const glyph = drawn({ color: '#ff0000', ink: 'foregroundMuted' });
  expect(glyph()[1]).toBe('#8b8b8b');
  act(() => chooseAppearance('dark'));
  expect(glyph()[1]).toBe('#858585');
});
