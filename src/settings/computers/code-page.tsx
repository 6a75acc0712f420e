import { useConvex } from 'convex/react';
import { useState } from 'react';

import type { Computer } from '@/code/computers/computer';
import { devicesApi } from '@/code/computers/devices-api';
import { connectionLine, DOVRA_DESCRIPTION, dovraConnections } from '@/code/computers/dovra-connections';
import { useDevices } from '@/code/computers/use-devices';
import { describeConvexError } from '@/foundation/backend/errors';
import { askAgain } from '@/foundation/backend/live-query';
import { useTask } from '@/foundation/use-task';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { RowButton } from '@/kit/rows/buttons';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';

/** Where the person lets Korvu reach Dovra Code. */
const CodePage = () => (
  <SettingsPage title="Code">
    <Section footer={<SectionFooter>{DOVRA_DESCRIPTION}</SectionFooter>}>
      <Connections />
    </Section>
  </SettingsPage>
);

export default CodePage;

function Connections() {
  const client = useConvex();
  const { status, computers } = useDevices();
  if (status === 'loading') return <LoadingRow />;
  if (status === 'failed') {
    return (
      <>
        <StaticRow>Couldn’t check the Dovra Code connection.</StaticRow>
        <ActionRow title="Try again" onPress={() => askAgain(client)} />
      </>
    );
  }
  const { instances, hint } = dovraConnections(computers);
  if (instances.length === 0) {
    return (
      <HStack>
        <RowLabel title="Dovra Code" subtitle={hint} whole />
      </HStack>
    );
  }
  return instances.map((computer) => <Connection key={computer.id} computer={computer} />);
}

function Connection({ computer }: { computer: Computer }) {
  const client = useConvex();
  const { busy, run } = useTask();
  const [error, setError] = useState<string>();
  const isOn = computer.dovraEnabled === true;
  const change = async () => {
    setError(undefined);
    try {
      await client.mutation(devicesApi.devices.setDovraEnabled, { deviceId: computer.id, enabled: !isOn });
    } catch (failure) {
      setError(describeConvexError(failure));
    }
  };
  return (
    <HStack>
      <RowLabel title="Dovra Code" subtitle={error ?? connectionLine(computer)} failed={error !== undefined} whole />
      <Spacer />
      <RowButton label={isOn ? 'Disconnect' : 'Connect'} width={92} busy={busy} onPress={() => void run(change)} />
    </HStack>
  );
}
