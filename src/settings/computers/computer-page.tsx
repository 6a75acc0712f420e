import { useConvex } from 'convex/react';

import type { Computer } from '@/code/computers/computer';
import { computerStatus, formatAgo, platformName } from '@/code/computers/computer-words';
import { unlinkComputer } from '@/code/computers/device-actions';
import { useDevices } from '@/code/computers/use-devices';
import { agreesTo } from '@/controls/agrees-to';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { accessibilityLabel, onSubmit, submitLabel } from '@/kit/modifiers';
import { routeOf } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { ActionRow } from '@/kit/rows/action-row';
import { AS_TYPED } from '@/kit/rows/fields';
import { FactRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { ItemGate } from '../item-gate';
import { ComputerPlans } from './computer-plans';
import { DEVICE_ROUTES } from './device-routes';
import { useComputerName } from './use-computer-name';

const MAX_COMPUTER_NAME = 60;

/** One of the person's linked computers. */
export default function ComputerPage({ param }: { param: string | null }) {
  const { status, computers } = useDevices();
  const { onTop, leave } = useLeavePage(routeOf(DEVICE_ROUTES.computer, param));
  return (
    <ItemGate
      title="Computer"
      status={status}
      item={computers.find(({ id }) => id === param) ?? null}
      onTop={onTop}
      gone="This computer isn't linked any more"
    >
      {(computer) => <Linked computer={computer} leave={leave} />}
    </ItemGate>
  );
}

function Linked({ computer, leave }: { computer: Computer; leave: () => void }) {
  const name = useComputerName(computer);
  const { linkedAt, platform } = computer;
  return (
    <SettingsPage title={computer.name}>
      <Section
        header={<SectionHeader>Name</SectionHeader>}
        footer={
          <SectionFooter error={name.error}>
            {"What it's called in Korvu: here, and when a reply asks to use it."}
          </SectionFooter>
        }
      >
        <TextField
          text={name.state}
          placeholder={computer.name}
          maxLength={MAX_COMPUTER_NAME}
          onTextChange={name.typed}
          onFocusChange={(isFocused) => {
            if (!isFocused) name.commit();
          }}
          modifiers={[accessibilityLabel('Name'), ...AS_TYPED, submitLabel('done'), onSubmit(name.commit)]}
        />
      </Section>
      <Section>
        <FactRow label="System" value={platformName(platform)} />
        <FactRow label="Status" value={computerStatus(computer)} />
        {linkedAt > 0 && <FactRow label="Linked" value={formatAgo(linkedAt)} />}
      </Section>
      <ComputerPlans computer={computer} />
      <UnlinkSection
        computer={computer}
        onUnlink={() => {
          // Leaving would rename a computer that is no longer there.
          name.discard();
          leave();
        }}
      />
    </SettingsPage>
  );
}

function UnlinkSection({ computer: { id, name }, onUnlink }: { computer: Computer; onUnlink: () => void }) {
  const client = useConvex();
  const { busy, run } = useTask();
  const unlink = async () => {
    const outcome = await unlinkComputer(client, id, name, onUnlink);
    if (!outcome.ok) tellFailure(`Couldn't unlink ${name}`, outcome.message);
  };
  const ask = async () => {
    const words = 'Nothing on it works with your account from here on, and chats using it go back to being ordinary ones.';
    if (!busy && (await agreesTo('Unlink', `Unlink ${name}?`, words))) void run(unlink);
  };
  return (
    <Section>
      <ActionRow destructive title={busy ? 'Unlinking…' : `Unlink ${name}`} onPress={() => void ask()} />
    </Section>
  );
}
