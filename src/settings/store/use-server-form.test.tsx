import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { OwnServer } from './use-own-items';
import { useServerForm } from './use-server-form';

const client = vi.hoisted(() => ({ mutation: vi.fn(async () => {}), connectionState: () => ({ isWebSocketConnected: true }) }));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/kit/pages/use-leave-page', () => ({ useLeavePage: () => ({ leave: () => true }) }));
vi.mock('@/kit/pages/use-open-plans', () => ({ useOpenPlans: () => () => {} }));

const SERVER: OwnServer = {
  id: 's',
  name: 'Shed',
  url: 'https://shed.example/mcp',
  authMode: 'headers',
  headers: [{ key: 'Authorization', hasValue: true }],
  oauthConnected: false,
  needsReauth: false,
};

it('saves what was typed here, and leaves the rest as another device has changed it', async () => {
  const hook = renderHook(({ server }) => useServerForm(server, [server], 'route'), { initialProps: { server: SERVER } });
  const form = () => hook.result.current;
  act(() => {
    form().name.state.set('Barn');
    form().name.typed('Barn');
  });
  hook.rerender({
    server: { ...SERVER, name: 'Hut', url: 'https://hut.example/mcp', headers: [...SERVER.headers, { key: 'X-Team', hasValue: true }] },
  });
  await act(async () => form().save());
  expect(client.mutation).toHaveBeenCalledWith(expect.anything(), {
    id: 's',
    name: 'Barn',
    url: 'https://hut.example/mcp',
    headers: [{ key: 'Authorization' }, { key: 'X-Team' }],
  });
});
