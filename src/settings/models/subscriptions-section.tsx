import { usePaidPlan } from '@/billing/use-billing';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { routeOf } from '@/kit/pages/routes';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { LockedRow, TOOLS_COUNT } from './locked-row';
import { MODEL_ROUTES } from './model-routes';
import { useSubscriptionRecords, type SubscriptionRecord } from './subscription-record';
import { standingOf } from './subscription-standing';
import { useRechecks } from './use-rechecks';

const NO_RECORDS: readonly SubscriptionRecord[] = [];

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
