import { useConvex } from 'convex/react';
import { useEffect, useRef } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { routeOf } from '@/kit/pages/routes';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { LockedRow, TOOLS_COUNT } from './locked-row';
import { MODEL_ROUTES } from './model-routes';
import { recheckSubscription } from './subscription-actions';
import { useSubscriptionRecords, type SubscriptionRecord } from './subscription-record';

const RECHECK_AFTER_MS = 6 * 60 * 60 * 1000;
const NO_RECORDS: readonly SubscriptionRecord[] = [];

/** Has subscriptions tried again whose last check is long ago, each once. */
function useRechecks(records: readonly SubscriptionRecord[]) {
  const client = useConvex();
  // A check changes the record. With a clock that is wrong it would look old again, and be checked without end.
  const checked = useRef(new Set<string>());
  useEffect(() => {
    for (const { provider, state, checkedAt = 0 } of records) {
      if (state !== 'ready' || Date.now() - checkedAt <= RECHECK_AFTER_MS || checked.current.has(provider)) continue;
      checked.current.add(provider);
      recheckSubscription(client, provider);
    }
  }, [records, client]);
}

/** The plans and keys that the person has with makers of models. */
export function SubscriptionsSection() {
  const { subscriptions: isOn } = useDeploymentFeatures();
  const locked = usePaidPlan() === false;
  const { records, offered } = useSubscriptionRecords(isOn);
  useRechecks(locked ? NO_RECORDS : records);
  if (!isOn || !offered || records.length === 0) return null;

  if (locked) {
    return (
      <Section header={<SectionHeader>Subscriptions and API keys</SectionHeader>}>
        <LockedRow />
        {records
          .filter(({ state }) => state !== 'none')
          .map((record) => (
            <SubscriptionRow key={record.provider} record={record} detail="Connected" />
          ))}
      </Section>
    );
  }
  const group = (title: string, note: string, rows: readonly SubscriptionRecord[]) =>
    rows.length > 0 && (
      <Section header={<SectionHeader>{title}</SectionHeader>} footer={<SectionFooter>{note}</SectionFooter>}>
        {rows.map((record) => (
          <SubscriptionRow key={record.provider} record={record} detail={standingOf(record)} />
        ))}
      </Section>
    );
  const isKey = ({ connect }: SubscriptionRecord) => connect === 'key';
  return (
    <>
      {group(
        'Subscriptions',
        `Use a plan you already pay for, so the model runs on your plan. ${TOOLS_COUNT}`,
        records.filter((record) => !isKey(record)),
      )}
      {group(
        'API keys',
        `Use your own API key. Its maker bills you for the model. ${TOOLS_COUNT}`,
        records.filter(isKey),
      )}
    </>
  );
}

const SubscriptionRow = ({ record, detail }: { record: SubscriptionRecord; detail: string }) => (
  <NavRow value={routeOf(MODEL_ROUTES.subscription, record.provider)} title={record.name} detail={detail} />
);

export function standingOf({ device, state, plan, login, connect }: SubscriptionRecord): string {
  if (device) return state === 'ready' ? `Through ${device.name}` : 'Signed out';
  if (state === 'ready') return plan ? `${plan} plan` : 'Connected';
  if (login && login.status !== 'failed') return 'Signing in';
  if (state === 'expired') return 'Expired';
  return connect === 'key' ? 'Not added' : 'Not connected';
}
