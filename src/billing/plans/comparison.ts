import type { UsageCatalog } from './catalog';
import { storageOf } from './offers';

export type ComparisonCell = { text: string } | { included: boolean };

export interface ComparisonRow {
  label: string;
  tolvi: ComparisonCell;
  paid: ComparisonCell;
  /** The row as a reason to pay. */
  benefit: string;
}

export const COMPARISON_COLUMNS = ['Tolvi', 'Paid plans'] as const;

/** What the plan without charge gives, and what the others do. */
export function comparisonRows({ plans, sessionHours, tolvi }: UsageCatalog): ComparisonRow[] {
  const storage = (id: string) => storageOf(plans.find((plan) => plan.id === id) ?? { id, storageBytes: null });
  const most = storage('velmar_max');
  const row = (label: string, free: string, paid: string, benefit: string) => ({
    label,
    tolvi: { text: free },
    paid: { text: paid },
    benefit,
  });
  const paidOnly = (label: string, benefit: string) => ({
    label,
    tolvi: { included: false },
    paid: { included: true },
    benefit,
  });
  const span = `${sessionHours} hours and weekly`;
  return [
    row('Limits', 'Weekly', `Every ${span}`, `Limits every ${span}`),
    row('Models', 'Auto', 'Pick any model', 'Pick any model'),
    row('Search', `${tolvi.searchModeName} search only`, 'Every mode', 'All search modes'),
    row('Pictures', `${tolvi.imagesPerDay} a day, ${tolvi.imageModelName}`, 'Every image model', 'All image models'),
    row('Uploads', `${tolvi.uploadsPerDay} a day`, 'No daily limit', 'Unlimited file uploads'),
    row('Storage', storage('tolvi'), `${storage('brenn')} to ${most}`, `Up to ${most} of storage`),
    paidOnly('Your own subscription', 'Use your own subscription or API key'),
    paidOnly('Plan badge', 'Plan badge'),
  ];
}

export const paidBenefits = (catalog: UsageCatalog): string[] =>
  comparisonRows(catalog).flatMap(({ paid, benefit }) => ('text' in paid || paid.included ? [benefit] : []));
