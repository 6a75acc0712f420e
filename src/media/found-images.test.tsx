/*
 * Renders three results, two of them with the same picture, and lets the first fail: both copies
 * must go and the other must stay.
 */
import { fireEvent, render } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';

import { FoundImages } from './found-images';

/**
 * SafeAreaProvider draws its children only once it knows the insets, and nothing measures them in
 * this test.
 */
const METRICS = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };

test('a picture that was found on two pages leaves both its places when it does not load', () => {
  const results = ['lost', 'fine', 'lost'].map((title, at) => ({
    url: `https://a/${title}.png`,
    title,
    sourceUrl: `https://b/${at}`,
  }));
  const { container } = render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <FoundImages phase={{ kind: 'imageSearch', results }} live={false} />
    </SafeAreaProvider>,
  );
  // Reads the document anew at each call, since the error changes what is drawn.
  const shown = () => [...container.querySelectorAll('img')].map(({ src }) => src);
  expect(shown()).toEqual(results.map(({ url }) => url));
  fireEvent.error(container.querySelector('img')!);
  expect(shown()).toEqual(['https://a/fine.png']);
});
