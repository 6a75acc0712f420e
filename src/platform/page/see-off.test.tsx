import { render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';

import { FullPage } from '../full-page';
import { PageSheet } from '../page-sheet';
import { PlayerLayer } from '../player-layer';

const nothing = () => {};

it.each<[string, (children: ReactNode) => ReactNode]>([
  ['a sheet', (children) => <PageSheet visible onClose={nothing}>{children}</PageSheet>],
  ['a page', (children) => <FullPage onBack={nothing} onShow={nothing}>{children}</FullPage>],
  ['a player', (children) => <PlayerLayer onBack={nothing} onShow={nothing}>{children}</PlayerLayer>],
])('%s that is drawn no longer slides away, out of reach', async (_, draw) => {
  let end = nothing;
  const finished = new Promise<void>((resolve) => (end = resolve));
  HTMLElement.prototype.animate = vi.fn(() => ({ finished }) as unknown as Animation);
  const { unmount, getByText } = render(draw(<Text>Words</Text>));
  const words = getByText('Words');
  unmount();
  await vi.waitFor(() => expect(words.isConnected).toBe(true));
  expect(words.closest('[inert]')).not.toBeNull();
  end();
  await vi.waitFor(() => expect(words.isConnected).toBe(false));
});
