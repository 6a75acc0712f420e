import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { openScreen } from '@/app-state/screens';
import { usePaidPlan } from '@/billing/use-billing';
import {
  cloudStateName,
  ensureCloudComputer,
  resetCloudComputer,
  type CloudComputer,
} from '@/code/computers/cloud-computer';
import { useCloudComputer } from '@/code/computers/use-cloud-computer';
import { agreesTo } from '@/controls/agrees-to';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { ActionRow } from '@/kit/rows/action-row';
import { FactRow, LoadingRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

/** The computer that the service runs for the person. */
export function CloudComputerSection() {
  const client = useConvex();
  const cloud = useCloudComputer();
  const paid = usePaidPlan();
  const computer = cloud.status === 'ready' ? cloud.computer : null;
  const isMissing = computer !== null && computer.deviceId === undefined && paid === true;
  useEffect(() => {
    if (isMissing) void ensureCloudComputer(client);
  }, [client, isMissing]);

  const task = useTask();

  if (cloud.status === 'off') return null;
  const isFree = paid === false;
  return (
    <Section
      header={<SectionHeader>Korvu Cloud</SectionHeader>}
      footer={
        <SectionFooter error={isFree ? null : computer?.error}>
          A computer in the cloud for agent mode. Its running time counts toward your usage.
        </SectionFooter>
      }
    >
      {computer ? <Rows computer={computer} isFree={isFree} task={task} /> : <LoadingRow />}
    </Section>
  );
}

type Task = Pick<ReturnType<typeof useTask>, 'busy' | 'run'>;

function Rows({ computer, isFree, task }: { computer: CloudComputer; isFree: boolean; task: Task }) {
  return (
    <>
      <FactRow label="Status" value={isFree ? 'Requires a paid plan' : cloudStateName(computer)} />
      {isFree ? (
        <ActionRow title="Upgrade" onPress={() => openScreen('upgrade', { reason: 'general' })} />
      ) : (
        computer.started && <ResetRow {...task} />
      )}
    </>
  );
}

function ResetRow({ busy, run }: Task) {
  const client = useConvex();
  const reset = async () => {
    const outcome = await resetCloudComputer(client);
    if (outcome.ok) return;
    tellFailure("Couldn't reset Korvu Cloud", outcome.message);
  };
  const ask = async () => {
    if (!busy && (await agreesTo('Reset', 'Reset Korvu Cloud?', 'Everything on it is deleted.'))) void run(reset);
  };
  return <ActionRow destructive title={busy ? 'Resetting…' : 'Reset Korvu Cloud'} onPress={() => void ask()} />;
}
