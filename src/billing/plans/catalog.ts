import { query } from '@/foundation/backend/reference';
import { list, record } from '@/foundation/readers';

import { STORAGE_LIMIT_BYTES, type PlanId } from './plan-ids';

/** The plans on sale, as the backend publishes them. */
export interface UsageCatalog {
  plans: readonly CatalogPlan[];
  /** The plan that usage is compared with. */
  baselinePlanId: string;
  /** How long the short usage window of paid plans is. */
  sessionHours: number;
  warningThresholds: readonly number[];
  tolvi: TolviAllowances;
  intervals: readonly string[];
}

export interface CatalogPlan {
  id: string;
  name: string;
  /** A month, in US dollars. */
  priceUsd: number;
  badge: string | null;
  usageMultiple: number | null;
  usageMultipleLabel: string | null;
  /** Its usage compared with the largest plan's, from 0 to 1. */
  usageShare: number;
  rank: number;
  /** Null for what plans of this id have. */
  storageBytes: number | null;
}

export interface TolviAllowances {
  uploadsPerDay: number;
  imagesPerDay: number;
  imageModelName: string;
  searchModeName: string;
}

export const catalogQuery = query('usageLimits:catalog');

interface BuiltInPlan {
  id: PlanId;
  name: string;
  price: number;
  usageMultiple: number | null;
}

export const PLAN_CATALOG: readonly BuiltInPlan[] = [
  { id: 'tolvi', name: 'Tolvi', price: 0, usageMultiple: null },
  { id: 'brenn', name: 'Brenn', price: 5, usageMultiple: 1 },
  { id: 'quask', name: 'Quask', price: 12, usageMultiple: 2.4 },
  { id: 'dorrin', name: 'Dorrin', price: 30, usageMultiple: 6 },
  { id: 'velmar', name: 'Velmar', price: 100, usageMultiple: 20 },
  { id: 'velmar_max', name: 'Velmar Max', price: 200, usageMultiple: 40 },
];

export const TOLVI_USAGE_VS_BRENN = 0.0924;

export const TOLVI_ALLOWANCES: Readonly<TolviAllowances> = {
  uploadsPerDay: 5,
  imagesPerDay: 1,
  imageModelName: 'Pico Image Lite',
  searchModeName: 'Fast',
};

/** Such as "2.4×". */
export const formatMultiple = (multiple: number): string => `${Math.round(multiple * 10) / 10}×`;

/** The badge that a plan wears: the two sizes of the top tier share one. */
export const badgeArtOf = (planId: string | null | undefined): BadgeArt | null =>
  planId === 'velmar_max' ? 'velmar' : (BADGE_ARTS.find((art) => art === planId) ?? null);

const BADGE_ARTS = ['brenn', 'quask', 'dorrin', 'velmar'] as const;

export type BadgeArt = (typeof BADGE_ARTS)[number];

const LARGEST = Math.max(...PLAN_CATALOG.map(({ usageMultiple }) => usageMultiple ?? 0));

/** What the app knows of the plans before the backend has told. */
export const FALLBACK_CATALOG: UsageCatalog = {
  plans: PLAN_CATALOG.map(({ id, name, price, usageMultiple }, rank) => ({
    id,
    name,
    priceUsd: price,
    badge: badgeArtOf(id),
    usageMultiple,
    usageMultipleLabel: usageMultiple === null ? null : formatMultiple(usageMultiple),
    usageShare: (usageMultiple ?? TOLVI_USAGE_VS_BRENN) / LARGEST,
    rank,
    storageBytes: STORAGE_LIMIT_BYTES[id],
  })),
  baselinePlanId: 'brenn',
  sessionHours: 5,
  warningThresholds: [80, 95],
  tolvi: { ...TOLVI_ALLOWANCES },
  intervals: ['month'],
};

/** The backend's catalog, with the built-in one where it is silent. Null when it lists no plans. */
export function readCatalog(answer: unknown): UsageCatalog | null {
  const told = record(answer);
  if (!list(told?.plans)) return null;
  return { ...laidOver(FALLBACK_CATALOG, told), tolvi: laidOver(FALLBACK_CATALOG.tolvi, told?.tolvi) };
}

const laidOver = <T extends object>(base: T, told: unknown): T => ({
  ...base,
  ...Object.fromEntries(Object.entries(record(told) ?? {}).filter(([, value]) => value !== null)),
});
