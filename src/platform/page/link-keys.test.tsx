import { fireEvent, render, screen } from '@testing-library/react';
import { Pressable, Text } from 'react-native';
import { expect, it, vi } from 'vitest';

import './keys';

const onPress = vi.fn();

it.each([
  ['a link among words', <Text key="" role="link" onPress={onPress} />, 1],
  ['a view that is a link', <Pressable key="" role="link" onPress={onPress} />, 1],
  ['a link that is switched off', <Pressable key="" role="link" disabled onPress={onPress} />, 0],
  // The browser presses this one.
  ['a link with an address', <a key="" role="link" href="#there" onClick={onPress} />, 0],
])('opens %s with the Enter key, once', (_, link, times) => {
  onPress.mockClear();
  render(link);
  const options = { key: 'Enter' };
  fireEvent.keyDown(screen.getByRole('link'), options);
  fireEvent.keyDown(screen.getByRole('link'), { ...options, repeat: true });
  fireEvent.keyUp(screen.getByRole('link'), options);
  expect(onPress).toHaveBeenCalledTimes(times);
});
