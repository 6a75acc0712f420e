import { useConvex } from 'convex/react';

import { linkedOnly } from '@/code/computers/computer';
import { computerLine } from '@/code/computers/computer-words';
import { useDevices } from '@/code/computers/use-devices';
import { askAgain } from '@/foundation/backend/live-query';
import { routeOf } from '@/kit/pages/routes';
import { ActionRow } from '@/kit/rows/action-row';
import { NavRow } from '@/kit/rows/nav-row';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { useFormsOf } from '../use-forms-of';
import { DEVICE_ROUTES } from './device-routes';

export const LinkedComputers = () => (
  <Section header={<SectionHeader>Linked computers</SectionHeader>}>
    <Rows />
  </Section>
);

function Rows() {
  const client = useConvex();
  const { status, computers } = useDevices();
  useFormsOf('computer', status === 'ready' ? computers : undefined);
  if (status === 'loading') return <LoadingRow />;
  if (status === 'failed') {
    return (
      <>
        <StaticRow>{"Couldn't load your computers."}</StaticRow>
        <ActionRow title="Try again" onPress={() => askAgain(client)} />
      </>
    );
  }
  const linked = linkedOnly(computers);
  if (linked.length === 0) return <StaticRow>No computers linked</StaticRow>;
  return linked.map((computer) => (
    <NavRow
      key={computer.id}
      value={routeOf(DEVICE_ROUTES.computer, computer.id)}
      title={computer.name}
      subtitle={computerLine(computer)}
    />
  ));
}
