import { act, render } from '@testing-library/react';
import { Text } from 'react-native';
import { beforeAll, expect, it, vi } from 'vitest';

import { Collapsible } from './collapsible';

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
});

const pass = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 16) await act(() => vi.advanceTimersByTimeAsync(16));
};

function mount(open: boolean) {
  const fold = (isOpen: boolean) => (
    <Collapsible open={isOpen}>
      <Text>Words</Text>
    </Collapsible>
  );
  const { container, rerender } = render(fold(open));
  const box = () => container.firstElementChild as HTMLElement | null;
  return { turn: (isOpen: boolean) => rerender(fold(isOpen)), box, opacity: () => Number(box()?.style.opacity) };
}

it('holds nothing once it has closed', async () => {
  const { turn, box, opacity } = mount(true);
  expect(opacity()).toBe(1);
  turn(false);
  await pass(80);
  expect(opacity()).toBeLessThan(1);
  expect(box()?.style.overflowY).toBe('hidden');
  await pass(120);
  expect(box()).toBeNull();
});

it('folds from the height that its content has grown to', async () => {
  const { turn, box } = mount(true);
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValueOnce(new DOMRect(0, 0, 300, 500));
  turn(false);
  await pass(48);
  const height = Number.parseFloat(box()?.style.maxHeight ?? '');
  expect(height).toBeGreaterThan(0);
  expect(height).toBeLessThan(500);
});

it('turns back half-way without a jump, and keeps its content', async () => {
  const { turn, opacity } = mount(true);
  turn(false);
  await pass(32);
  const halfway = opacity();
  expect(halfway).toBeGreaterThan(0);
  turn(true);
  await pass(16);
  expect(Math.abs(opacity() - halfway)).toBeLessThan(0.35);
  await pass(400);
  expect(opacity()).toBe(1);
});
