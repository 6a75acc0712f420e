import { LIMIT_REASONS } from '@/message/limit-sentinel';

import { limitTitle } from '../limit-words';
import type { TolviAllowances } from '../plans/catalog';

/** What brings people to the plans. */
const UPGRADE_REASONS = [
  'general',
  ...LIMIT_REASONS,
  'models',
  'search',
  'subscriptions',
  'extra_usage',
  'thinking',
  'storage_full',
] as const;

type UpgradeReason = (typeof UPGRADE_REASONS)[number];

export function parseUpgradeReason(param: unknown): UpgradeReason {
  const reason: unknown = Array.isArray(param) ? param[0] : param;
  return UPGRADE_REASONS.find((known) => known === reason) ?? 'general';
}

interface Copy {
  title: string;
  line: string;
}

/** Says why a plan with more would help just now. */
export function upgradeCopy(reason: UpgradeReason, tolvi: TolviAllowances): Copy {
  const general: Copy = {
    title: 'Upgrade your plan',
    line: 'Higher limits, any model, and your own subscriptions.',
  };
  const usedUp = (line: string): Copy => ({
    title: limitTitle(reason, { uploads: tolvi.uploadsPerDay, images: tolvi.imagesPerDay }) ?? general.title,
    line,
  });
  switch (reason) {
    case 'session_exhausted':
      return usedUp('Upgrade for more room in every session, or wait for it to reset.');
    case 'weekly_exhausted':
      return usedUp('Upgrade for more usage every week.');
    case 'tolvi_exhausted':
      return usedUp('Upgrade for more usage every week, and every model.');
    case 'uploads_exhausted':
      return usedUp('Paid plans have no daily upload limit.');
    case 'images_exhausted':
      return usedUp('Upgrade for more pictures, with every image model.');
    case 'models':
      return { title: 'This model needs a paid plan', line: 'Every paid plan can pick any model.' };
    case 'search':
      return {
        title: 'This search mode needs a paid plan',
        line: `Tolvi includes ${tolvi.searchModeName} search. Paid plans include every mode.`,
      };
    case 'subscriptions':
      return {
        title: 'Use your own subscription',
        line: 'Bring your own subscription or API key, so the model runs on your plan. Searches, images and tools still count toward your Korvu limits.',
      };
    case 'extra_usage':
      return { title: 'Extra usage needs a paid plan', line: 'Top up your weekly limit whenever it runs out.' };
    case 'thinking':
      return { title: 'Thinking needs a paid plan', line: 'Every paid plan can think through harder questions.' };
    case 'storage_full':
      return { title: 'Your storage is full', line: 'Upgrade for more storage, or delete files in your library.' };
    case 'general':
      return general;
  }
}
