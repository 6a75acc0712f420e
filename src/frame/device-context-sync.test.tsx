import { render } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { DeviceContextSync } from './device-context-sync';

const phone = vi.hoisted(() => ({
  place: {} as { timeZone?: string; locale?: string },
  isAuthenticated: true,
  client: { mutation: vi.fn() },
  onState: (_: string) => {},
}));
vi.mock('@/platform/locale', () => ({ deviceLocale: () => phone.place }));
vi.mock('@/platform/app-state', () => ({
  appState: {
    subscribe(listener: typeof phone.onState) {
      phone.onState = listener;
      return () => (phone.onState = () => {});
    },
  },
}));
vi.mock('convex/react', () => ({
  useConvex: () => phone.client,
  useConvexAuth: () => ({ isAuthenticated: phone.isAuthenticated }),
}));

const reports = () => phone.client.mutation.mock.calls.map(([, args]) => args);
const comeBack = async () => {
  phone.onState('background');
  phone.onState('active');
  await Promise.resolve();
};

beforeEach(() => {
  phone.client.mutation.mockReset().mockResolvedValue(null);
  phone.isAuthenticated = true;
  phone.place = { timeZone: 'Europe/Vienna', locale: 'de-AT' };
});

it('reports the place once, and again after a journey or a failure', async () => {
  const view = render(<DeviceContextSync />);
  await comeBack();
  expect(reports()).toEqual([{ timeZone: 'Europe/Vienna', locale: 'de-AT' }]);

  phone.place = { timeZone: 'Asia/Tokyo' };
  phone.client.mutation.mockRejectedValueOnce(new Error('offline'));
  await comeBack();
  await comeBack();
  await comeBack();
  expect(reports().slice(1)).toEqual([{ timeZone: 'Asia/Tokyo' }, { timeZone: 'Asia/Tokyo' }]);

  phone.isAuthenticated = false;
  view.rerender(<DeviceContextSync />);
  await comeBack();
  expect(reports()).toHaveLength(3);
});

it('says nothing without a time zone', () => {
  phone.place = { locale: 'de-AT' };
  render(<DeviceContextSync />);
  expect(reports()).toEqual([]);
});
