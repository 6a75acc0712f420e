const GB = 1024 ** 3;

/** The plans on sale. Money is in whole cents, so that none is lost on the way. */
export const PLANS = [
  { id: 'tolvi', name: 'Tolvi', cents: 0, multiple: null, storageBytes: 300 * 1024 ** 2 },
  { id: 'brenn', name: 'Brenn', cents: 500, multiple: 1, storageBytes: GB },
  { id: 'quask', name: 'Quask', cents: 1200, multiple: 2.4, storageBytes: 2.5 * GB },
  { id: 'dorrin', name: 'Dorrin', cents: 3000, multiple: 6, storageBytes: 6 * GB },
  { id: 'velmar', name: 'Velmar', cents: 10_000, multiple: 20, storageBytes: 20 * GB },
  { id: 'velmar_max', name: 'Velmar Max', cents: 20_000, multiple: 40, storageBytes: 40 * GB },
];

type Plan = (typeof PLANS)[number];

export const planNamed = (id: string | null | undefined) => PLANS.find((plan) => plan.id === id);

export const rankOf = (id: string) => PLANS.findIndex((plan) => plan.id === id);

/** What a month of the smallest paid plan gives, in millionths of a dollar. */
const BASE_POOL = 10_000_000;

export const poolOf = ({ multiple }: Pick<Plan, 'multiple'>) => Math.round((multiple ?? 0) * BASE_POOL);

/** The provider has a price of its own for one of them. */
export const providerCents = ({ id, cents }: Plan) => (id === 'dorrin' ? 2900 : cents);

export const catalog = {
  plans: PLANS.map(({ id, name, cents, multiple, storageBytes }, rank) => ({
    id,
    name,
    priceUsd: cents / 100,
    badge: id === 'tolvi' ? null : id.split('_')[0],
    usageMultiple: multiple,
    usageMultipleLabel: multiple === null ? null : `${multiple}×`,
    usageShare: (multiple ?? 0.0924) / 40,
    rank,
    storageBytes,
  })),
  baselinePlanId: 'brenn',
  sessionHours: 5,
  warningThresholds: [80, 95],
  tolvi: { uploadsPerDay: 5, imagesPerDay: 1, imageModelName: 'Pico Image Lite', searchModeName: 'Fast' },
  intervals: ['month'],
};
