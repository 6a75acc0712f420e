import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';

import { InlineIcon } from './inline-icon';
import { InlinePill } from './inline-pill';

const device = vi.hoisted(() => ({ OS: 'web', fontScale: 1.4 }));
vi.mock('react-native', async (original) => {
  const native = await original<typeof import('react-native')>();
  const Platform = Object.create(native.Platform, { OS: { get: () => device.OS } });
  return { ...native, Platform, useWindowDimensions: () => ({ width: 390, height: 844, scale: 3, fontScale: device.fontScale }) };
});
afterEach(() => void (device.OS = 'web'));

it.each([
  ['ios', 20],
  // It makes it larger by itself.
  ['android', 20 / 1.4],
])('gives an icon among words its size on %s', (OS, width) => {
  device.OS = OS;
  render(<Text>Run <InlineIcon role="body">{(size) => <Text>{`icon of ${size}`}</Text>}</InlineIcon></Text>);
  expect(parseFloat(getComputedStyle(screen.getByText('icon of 20').parentElement!).width)).toBeCloseTo(width, 1);
});

/** A phone copies no words but those of text within text, which browsers draw as spans. */
const isCopied = (words: HTMLElement) => words.closest('div') === words.closest('[data-words]');

it.each([
  ['ios', true, true],
  ['ios', false, false],
  ['android', false, true],
])('draws a name on %s, in words that can be copied: %s, as text: %s', (OS, copied, isText) => {
  device.OS = OS;
  render(<Text {...({ dataSet: { words: '' } } as object)}><InlinePill role="body" isCopied={copied} face={() => null} label="main.go" /></Text>);
  expect(isCopied(screen.getByText('main.go'))).toBe(isText);
});
