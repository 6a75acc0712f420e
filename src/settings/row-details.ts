import { allowanceOf, onPaidPlan, planNameOf } from '@/billing/plans/standing';
import { limitsOf } from '@/billing/billing-record';
import { formatAllowanceLeft, usedUpWords } from '@/billing/limit-words';
import { formatUsd } from '@/billing/money';
import { useBilling } from '@/billing/use-billing';
import { linkedOnly } from '@/code/computers/computer';
import { useDevices } from '@/code/computers/use-devices';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { presetById, wallpaperPref, type Wallpaper } from '@/foundation/look/wallpaper';
import { useStore } from '@/foundation/store';
import type { SettingsSection } from '@/kit/pages/routes';
import { useModelMode } from '@/models/model-mode';

/** What stands at the end of a section's row. */
export function useRowDetails(): Partial<Record<SettingsSection, string>> {
  const billing = useBilling();
  const mode = useModelMode();
  const wallpaper = useStore(wallpaperPref);
  const computers = linkedOnly(useDevices().computers).length;
  const ready = billing.status === 'ready' ? billing : null;
  const allowance = ready && allowanceOf(ready);
  const usedUp = usedUpWords(limitsOf(ready)?.block?.reason);
  const hasExtraUsage = ready && (onPaidPlan(ready) || ready.extraUsage.balance > 0) && !ready.usage?.unlimited;
  return {
    billing: ready ? planNameOf(ready) : undefined,
    usage: usedUp ?? (allowance ? formatAllowanceLeft(allowance, { compact: true }) : undefined),
    'extra-usage': hasExtraUsage ? formatUsd(ready.extraUsage.balance) : undefined,
    models: mode === 'custom' && ready?.isPaid !== false ? 'Custom' : 'Auto',
    personalization: backgroundName(wallpaper),
    devices: computers > 0 ? `${computers} linked` : undefined,
  };
}

function backgroundName(wallpaper: Wallpaper | null) {
  const background = wallpaper?.background;
  if (!background) return undefined;
  return background.kind === 'image' ? 'Your photo' : presetById(background.id)?.label;
}

/** Whether a section is for this deployment. */
export function useOffers(): (section: SettingsSection) => boolean {
  const features = useDeploymentFeatures();
  const isBilled = useBilling().status !== 'disabled' && features.billing;
  const offers: Partial<Record<SettingsSection, boolean>> = {
    memory: features.memory,
    devices: features.devices,
    code: features.devices,
    billing: isBilled,
    'extra-usage': isBilled,
  };
  return (section) => offers[section] ?? true;
}
