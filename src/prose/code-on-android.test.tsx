import { render } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';

import { InlineCode } from './inline-code';

vi.mock('react-native', async (original) => {
  const native = await original<typeof import('react-native')>();
  return { ...native, Platform: { ...native.Platform, OS: 'android', Version: 35 } };
});

it('keeps its margins within the view that stands among the words, as Android leaves out those of the view itself', () => {
  const { container } = render(
    <Text>
      Run <InlineCode role="body">npm test</InlineCode>
    </Text>,
  );
  const marginOf = (view: Element | null | undefined) => Number.parseFloat(getComputedStyle(view!).marginTop) || 0;
  const amongWords = container.firstElementChild?.firstElementChild;
  expect(amongWords?.textContent).toBe('npm test');
  expect(marginOf(amongWords)).toBe(0);
  expect(marginOf(amongWords?.firstElementChild)).toBeLessThan(0);
});
