import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { holdToLine } from '@/foundation/backend/line';
import { forgetKeptValues } from '@/foundation/kept-values';
import { forgetUser } from '@/foundation/forget-user';

import { functionsOf } from '../../../service/backend/functions';
import { startTestBackend } from '../../../service/backend/testing';
import * as autumn from '../../../service/functions/autumn';
import * as billing from '../../../service/functions/billing';
import * as usageLimits from '../../../service/functions/usageLimits';
import { planNamed } from '../../../service/billing/plans';
import { withBackend } from '../../../tests/backend-provider';
import { useBilling } from '../use-billing';
import { usePlanShop } from './use-plan-shop';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }) }));
const said = vi.hoisted(() => [] as string[]);
const questions = vi.hoisted(() => ({ asked: [] as string[], beforeAnswer: async () => {} }));
vi.mock('@/platform/alert', () => ({
  dropAlerts: () => {},
  showAlert(title: string, message: string, buttons?: { onPress: () => void }[]) {
    if (!buttons) return void said.push(title);
    questions.asked.push(message);
    void questions.beforeAnswer().then(buttons.at(-1)?.onPress);
  },
}));

let service: Awaited<ReturnType<typeof startTestBackend>>;
const showShop = () => renderHook(() => usePlanShop(useBilling()), { wrapper: withBackend(holdToLine(service.reactClient())) });
const run = (call: string, args = {}) => service.backend.backstage(call, args, { account: 'ana', origin: '' });

beforeEach(async () => {
  said.length = 0;
  questions.asked.length = 0;
  questions.beforeAnswer = async () => {};
  service = await startTestBackend(functionsOf({ autumn, billing, usageLimits }));
  run('billing.stand', { standing: 'active', plan: 'brenn' });
});
afterEach(async () => {
  cleanup();
  forgetUser();
  forgetKeptValues();
  await service.close();
});

it('moves the marks with each change, also when the connection breaks after the charge', async () => {
  const { result } = showShop();
  const actions = () =>
    result.current.offers.map(({ action }) => (action.kind === 'move' ? action.change : action.kind).charAt(0)).join('');
  const press = (id: string) => act(() => result.current.buy(result.current.offers.find((offer) => offer.id === id)!));

  await waitFor(() => expect(result.current.offers[3]?.priceLabel).toBe('$29/mo'));
  expect(actions()).toBe('ncuuuu');

  service.backend.switches.setTrap({ kind: 'cut', call: 'autumn.attach', when: 'after' }, 'ana');
  press('dorrin');
  expect(result.current.busyId).toBe('dorrin');
  await waitFor(() => expect([actions(), result.current.busyId]).toEqual(['nddcuu', null]));
  expect(said).toEqual(['Your plan is now Dorrin.']);
  expect(run('autumn.charged')).toMatchObject({ value: [{ productId: 'dorrin', cents: 2900 }] });

  service.backend.switches.setTrap({ kind: 'cut', call: 'autumn.attach', when: 'after' }, 'ana');
  press('quask');
  await waitFor(() => expect(actions()).toBe('ndscuu'));

  run('billing.stand', { standing: 'canceling', plan: 'quask' });
  await waitFor(() => expect(actions()).toBe('sdruuu'));
  press('quask');
  await waitFor(() => expect(actions()).toBe('ndcuuu'));
});

it('charges nothing for an answer that another device has made untrue', async () => {
  const { result } = showShop();
  const offer = (id: string) => result.current.offers.find((each) => each.id === id)!;
  const meanwhile = (plan: string) => async () => {
    questions.beforeAnswer = async () => {};
    run('billing.stand', { standing: 'active', plan });
    await waitFor(() => expect(offer(plan).action.kind).toBe('current'));
  };
  await waitFor(() => expect(offer('quask').action).toMatchObject({ change: 'upgrade' }));

  questions.beforeAnswer = meanwhile('quask');
  act(() => result.current.buy(offer('quask')));
  await waitFor(() => expect([offer('quask').action.kind, result.current.busyId]).toEqual(['current', null]));
  expect([questions.asked.length, said, run('autumn.charged')]).toMatchObject([1, [], { value: [] }]);

  questions.beforeAnswer = meanwhile('velmar');
  act(() => result.current.buy(offer('dorrin')));
  await waitFor(() => expect(said).toEqual(['Your plan changes to Dorrin at the end of this billing period.']));
  expect(questions.asked.at(-1)).toMatch(/^You'll stay on Velmar/);
});

it('charges no price that the person has not read', async () => {
  const { result } = showShop();
  await waitFor(() => expect(result.current.offers[2]?.action.kind).toBe('move'));
  const quask = planNamed('quask')!;
  questions.beforeAnswer = async () => {
    questions.beforeAnswer = () => new Promise(() => {});
    quask.cents = 5800;
  };
  act(() => result.current.buy(result.current.offers[2]!));
  await waitFor(() => expect(questions.asked.map((words) => /\$\d+/.exec(words)?.[0])).toEqual(['$12', '$58']));
  expect(run('autumn.charged')).toMatchObject({ value: [] });
  quask.cents = 1200;
});
