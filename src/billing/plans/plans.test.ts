import { expect, it } from 'vitest';

import type { Billing } from '../billing-record';
import { FALLBACK_CATALOG, formatMultiple, readCatalog } from './catalog';
import { comparisonRows, paidBenefits } from './comparison';
import { planLineupOf, usageLineOf } from './lineup';
import { buildOffers, type CurrentPlan, type PlanProduct, type Scenario } from './offers';
import { currentPlanIdOf, formatStorage } from './plan-ids';
import { badgeWidthOf } from './plan-badge';
import { allowanceOf, planNameOf, planPoolOf, planStanding } from './standing';

const GB = 1024 ** 3;

it.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024 ** 2 - 1, '1024 KB'],
  [GB - 1, '1024 MB'],
  [2.5 * GB, '2.5 GB'],
  [12.3 * GB, '12 GB'],
])('writes a size of %d as %s', (bytes, words) => expect(formatStorage(bytes)).toBe(words));

const offersOn = (current: CurrentPlan, scenarios: Record<string, Scenario> = {}) =>
  buildOffers(
    FALLBACK_CATALOG,
    new Map(Object.entries(scenarios).map(([id, scenario]) => [id, { id, scenario, monthlyPrice: null }])),
    current,
  );
const on = (id: string | null): CurrentPlan => ({ known: true, id });

/** Each plan's action in a letter: [c]urrent, [s]cheduled, [w]aiting, [n]one, [u]pgrade, [d]owngrade, [r]enew. */
const letters = (offers: ReturnType<typeof offersOn>) =>
  offers.map(({ action }) => (action.kind === 'move' ? action.change : action.kind).charAt(0)).join('');

it.each<[string, CurrentPlan, Record<string, Scenario>, string, string | null]>([
  ['the plan without charge', on('tolvi'), {}, 'cuuuuu', 'quask'],
  ['the smallest paid plan', on('brenn'), {}, 'ncuuuu', 'quask'],
  ['the largest of the main plans', on('dorrin'), {}, 'nddcuu', null],
  ['the top', on('velmar_max'), {}, 'nddddc', null],
  ['a plan that is to end', on('quask'), { quask: 'renew' }, 'ndruuu', null],
  ['a scheduled change', on('dorrin'), { brenn: 'scheduled' }, 'nsdcuu', null],
  ['a plan that nobody knows', on(null), {}, 'nuuuuu', null],
  ['no record yet', { known: false, waiting: true }, {}, 'wwwwww', 'quask'],
  ['no billing', { known: false, waiting: false }, {}, 'nnnnnn', 'quask'],
])('offers what fits %s', (_, current, scenarios, expected, featured) => {
  const offers = offersOn(current, scenarios);
  expect(letters(offers)).toBe(expected);
  expect(planLineupOf(offers).featuredId).toBe(featured);
});

it('sells nothing until the shop has named its prices, or can’t be asked', () => {
  expect(letters(buildOffers(FALLBACK_CATALOG, undefined, on('brenn')))).toBe('ncwwww');
  expect(letters(buildOffers(FALLBACK_CATALOG, null, on('brenn')))).toBe('ncuuuu');
});

it('writes prices, usage and storage', () => {
  const dearer: PlanProduct = { id: 'brenn', scenario: null, monthlyPrice: 5.5 };
  const [tolvi, brenn, quask] = buildOffers(FALLBACK_CATALOG, new Map([['brenn', dearer]]), on('tolvi'));
  expect([tolvi?.priceLabel, tolvi?.usageLabel, tolvi?.storageLabel]).toEqual(['Free', 'Limited usage', '300 MB storage']);
  expect([brenn?.priceLabel, brenn && usageLineOf(brenn)]).toEqual(['$5.50/mo', 'Base usage']);
  expect([quask?.priceLabel, quask && usageLineOf(quask)]).toEqual(['$12/mo', '2.4× Brenn usage']);
  expect([formatMultiple(2.45), formatMultiple(6)]).toEqual(['2.5×', '6×']);
});

it('lays the top tier out by what is on sale and what the person has', () => {
  const offers = offersOn(on('velmar_max'));
  expect(planLineupOf(offers)).toMatchObject({ velmarDefault: 'velmar_max', tolviByCancelling: true });
  expect(planLineupOf(offersOn(on('tolvi')))).toMatchObject({ velmarDefault: 'velmar', tolviByCancelling: false });
  const [max] = offers.slice(-1);
  expect(planLineupOf(max ? [max] : [])).toMatchObject({ main: [], velmar: { standard: null, max }, velmarDefault: 'velmar_max' });
  expect(planLineupOf([]).velmar).toBeNull();
});

it('fills in what a catalog leaves out', () => {
  expect(readCatalog({ plans: [] })).toBeNull();
  const thin = readCatalog({ plans: FALLBACK_CATALOG.plans.slice(0, 1), sessionHours: 3, tolvi: { uploadsPerDay: 9, searchModeName: null } });
  const rows = thin ? comparisonRows(thin) : [];
  expect(rows.map(({ tolvi, paid }) => [tolvi, paid].map((cell) => ('text' in cell ? cell.text : cell.included)))).toEqual([
    ['Weekly', 'Every 3 hours and weekly'],
    ['Auto', 'Pick any model'],
    ['Fast search only', 'Every mode'],
    ['1 a day, Pico Image Lite', 'Every image model'],
    ['9 a day', 'No daily limit'],
    ['300 MB', '1 GB to 40 GB'],
    [false, true],
    [false, true],
  ]);
  expect(paidBenefits(FALLBACK_CATALOG)).toHaveLength(8);
});

const billing = (fields: object) => ({ status: 'ready', plan: null, usage: null, tolviMessages: null, limits: null, ...fields }) as unknown as Billing;
const plan = (fields: object) => ({ id: 'velmar_max', name: null, status: 'active', canceledAt: null, ...fields });
const usage = { unlimited: false, included: 30, remainingPct: 40 };

it.each<[string, object, string, string, string | null]>([
  ['nothing paid', {}, 'Tolvi', 'tolvi', 'tolvi'],
  ['usage without a plan', { usage }, 'Paid', 'active', null],
  ['a plan without a name', { usage, plan: plan({}) }, 'Velmar Max', 'active', 'velmar_max'],
  ['a cancelled trial', { usage, plan: plan({ status: 'trialing', canceledAt: 1 }) }, 'Velmar Max', 'canceling', 'velmar_max'],
  ['a failed payment', { usage, plan: plan({ name: 'Max', status: 'past_due' }) }, 'Max', 'past-due', 'velmar_max'],
  ['an unknown plan', { usage, plan: plan({ id: 'zephyr-two' }) }, 'Zephyr Two', 'active', null],
])('tells where a person stands with %s', (_, fields, name, standing, id) => {
  const record = billing(fields);
  expect([planNameOf(record), planStanding(record), currentPlanIdOf(record)]).toEqual([name, standing, id]);
});

it('measures every kind of allowance', () => {
  const weekly = (usedPct: number) => allowanceOf(billing({ limits: { weekly: { usedPct, nextResetAt: 5 } } }));
  expect([weekly(130).remainingPct, weekly(-5).remainingPct]).toEqual([0, 100]);
  const messages = allowanceOf(billing({ tolviMessages: { remaining: 3, included: 0, used: 0, nextResetAt: 1 } }));
  expect(messages).toMatchObject({ kind: 'messages', remainingPct: 100 });
  const pools = [{ usage }, { usage: { ...usage, unlimited: true } }, { usage: { ...usage, included: -3 } }, {}];
  expect(pools.map((fields) => planPoolOf(allowanceOf(billing(fields))))).toEqual([30, 0, 0, 0]);
  expect([planPoolOf(messages), planPoolOf(null)]).toEqual([0, 0]);
});

it('has a badge for each paid plan', () => {
  expect(['tolvi', 'zephyr', null].map((id) => badgeWidthOf(id, 16))).toEqual([0, 0, 0]);
  expect(badgeWidthOf('velmar_max', 111)).toBe(349);
});
