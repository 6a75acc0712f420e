import { beforeEach, expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';

import { alertAfterLayer, holdLayerAlerts } from './layer-alerts';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

beforeEach(() => vi.mocked(showAlert).mockClear());

it('shows an alert at once while no layer is shown', () => {
  alertAfterLayer('Title', 'Message');
  expect(showAlert).toHaveBeenCalledExactlyOnceWith('Title', 'Message');
});

it.each([
  ['nothing', [], undefined],
  ['one alert as it is', [['A', 'a']], ['A', 'a']],
  ['one without a message', [['A']], ['A', undefined]],
  ['the same alert once', [['A', 'a'], ['A', 'a']], ['A', 'a']],
  ['several as one', [['A', 'a'], ['B'], ['C', 'c']], ['A', 'a\n\nB\n\nC\nc']],
  [
    'the last four of many',
    [['A', 'a'], ['B', 'b'], ['A', 'a'], ['C', 'c'], ['D', 'd'], ['E', 'e']],
    ['B', 'b\n\nC\nc\n\nD\nd\n\nE\ne'],
  ],
])('shows %s when the last layer has gone', (_case, alerts, shown) => {
  const releases = [holdLayerAlerts(), holdLayerAlerts()];
  for (const [title = '', message] of alerts) alertAfterLayer(title, message);
  releases[0]?.();
  expect(showAlert).not.toHaveBeenCalled();
  releases[1]?.();
  expect(vi.mocked(showAlert).mock.calls).toEqual(shown ? [shown] : []);
});
