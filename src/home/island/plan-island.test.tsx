import { act, render } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeAll, expect, it, vi } from 'vitest';

import type { IslandPlan } from './island-plan';
import { PlanIsland } from './plan-island';

const chat = vi.hoisted(() => ({ plan: null as unknown }));
vi.mock('./use-island-plan', () => ({ useIslandPlan: () => chat.plan }));

const PHONE = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };
const PLAN: IslandPlan = {
  id: 'a',
  live: true,
  view: { outcome: 'working', steps: [], done: 0, total: 2, current: 0 } as unknown as IslandPlan['view'],
};

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
  // The test page lays nothing out, so a view hears of its size once, as soon as it asks.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private readonly tell: (entries: { target: Element }[]) => void) {}
      observe = (target: Element) => this.tell([{ target }]);
      unobserve = () => {};
      disconnect = () => {};
    },
  );
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(100);
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(300);
});

it('opens again when its plan comes back while it leaves', async () => {
  const room = makeMutable(0);
  const onHeightChange = vi.fn();
  const island = (key: string) => (
    <SafeAreaProvider initialMetrics={PHONE}>
      <PlanIsland chatKey={key} threadId="t" room={room} onHeightChange={onHeightChange} />
    </SafeAreaProvider>
  );
  chat.plan = PLAN;
  const { rerender } = render(island('1'));
  await pass(2000);
  expect(room.get()).toBe(108);

  chat.plan = null;
  rerender(island('2'));
  await pass(100);
  expect(onHeightChange).toHaveBeenLastCalledWith(0);

  chat.plan = PLAN;
  rerender(island('3'));
  await pass(2000);
  expect(onHeightChange).toHaveBeenLastCalledWith(108);
  expect(room.get()).toBe(108);
});
