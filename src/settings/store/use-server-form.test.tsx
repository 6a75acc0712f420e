import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import type { OwnServer } from './use-own-items';
import { useServerForm } from './use-server-form';

const client = vi.hoisted(() => ({
  mutation: vi.fn((): Promise<unknown> => Promise.resolve()),
  action: async () => ({ ok: false }),
  connectionState: () => ({ isWebSocketConnected: true }),
}));
vi.mock('convex/react', () => ({ useConvex: () => client }));
const page = vi.hoisted(() => ({ onTop: true }));
const leave = () => {
  const hasLeft = page.onTop;
  page.onTop = false;
  return hasLeft;
};
vi.mock('@/kit/pages/use-leave-page', () => ({ useLeavePage: () => ({ ...page, leave }) }));
vi.mock('@/kit/pages/use-open-plans', () => ({ useOpenPlans: () => () => {} }));

const startSignIn = vi.hoisted(() => vi.fn());
vi.mock('@/store/browser-sign-in', async (load) => ({ ...(await load<object>()), startSignIn }));

const SERVER: OwnServer = {
  id: 's',
  name: 'Shed',
  url: 'https://shed.example/mcp',
  authMode: 'headers',
  headers: [{ key: 'Authorization', hasValue: true }],
  oauthConnected: false,
  needsReauth: false,
};

beforeEach(() => void (page.onTop = true));

it('says nothing against the name of a server that it has just added', async () => {
  let added = () => {};
  client.mutation.mockReturnValueOnce(new Promise<void>((resolve) => (added = resolve)));
  const initialProps: { servers: OwnServer[] } = { servers: [] };
  const hook = renderHook(({ servers }) => useServerForm(null, servers, 'route'), { initialProps });
  act(() => {
    hook.result.current.name.state.set('Shed');
    hook.result.current.url.state.set(SERVER.url);
  });
  act(() => hook.result.current.save());
  hook.rerender({ servers: [SERVER] });
  expect(hook.result.current.nameError).toBeNull();
  await act(async () => added());
  expect([page.onTop, hook.result.current.busy, hook.result.current.nameError]).toEqual([false, null, null]);
});

it('saves what was typed here, and leaves the rest as another device has changed it', async () => {
  const hook = renderHook(({ server }) => useServerForm(server, [server], 'route'), { initialProps: { server: SERVER } });
  const form = () => hook.result.current;
  act(() => form().name.state.set('Barn'));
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

it('sends the value that a field still shows when its header is renamed after a save', async () => {
  const initialProps = { server: { ...SERVER, needsReauth: true, headers: [] } as OwnServer };
  const hook = renderHook(({ server }) => useServerForm(server, [server], 'route'), { initialProps });
  const form = () => hook.result.current;
  act(() => form().addHeader());
  act(() => form().editHeader(form().headers[0]!.id, { name: 'X-Kye', value: 'sesame' }));
  await act(async () => form().save());
  expect(form().result).toMatchObject({ status: 'failed', saved: true });
  hook.rerender({ server: { ...initialProps.server, headers: [{ key: 'X-Kye', hasValue: true }] } });
  act(() => form().editHeader(form().headers[0]!.id, { name: 'X-Key' }));
  await act(async () => form().save());
  expect(client.mutation).toHaveBeenLastCalledWith(expect.anything(), expect.objectContaining({ headers: [{ key: 'X-Key', value: 'sesame' }] }));
});

it.each([
  ['signs in to a server that was just added', false, 1],
  ['opens no sign-in in front of whoever has gone on meanwhile', true, 0],
])('%s', async (_, isGone, signIns) => {
  startSignIn.mockClear();
  let added = (_id: string) => {};
  client.mutation.mockReturnValueOnce(new Promise((resolve) => (added = resolve)));
  const { result } = renderHook(() => useServerForm(null, [], 'route'));
  act(() => {
    result.current.name.state.set('Shed');
    result.current.url.state.set(SERVER.url);
    result.current.chooseAuthMode('oauth');
  });
  act(() => result.current.save());
  page.onTop = !isGone;
  await act(async () => added('s'));
  expect(startSignIn).toHaveBeenCalledTimes(signIns);
});
