import { RowButton } from '@/kit/rows/buttons';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';

import { LabelledSwitch } from './choice-rows';
import { usePushSettings } from './push-settings';

/** What the person is notified of; absent where the device has no notifications. */
export function NotificationSwitches() {
  const { permission, switches, flip, turnOn, asking } = usePushSettings();
  if (permission === 'unavailable' || !switches) return null;
  const isDenied = permission === 'denied';
  return (
    <Section
      header={<SectionHeader>Notifications</SectionHeader>}
      footer={<SectionFooter>{"Only when you're not already looking at the thread, here or on the web."}</SectionFooter>}
    >
      {permission !== 'granted' && (
        <HStack>
          <RowLabel
            title="Notifications are off"
            subtitle={isDenied ? 'Turn them on for Korvu in Settings.' : 'Allow Korvu to send them.'}
          />
          <Spacer />
          <RowButton label={isDenied ? 'Settings' : 'Turn On'} width={64} busy={asking} onPress={() => void turnOn()} />
        </HStack>
      )}
      <LabelledSwitch
        title="Replies"
        description="When a reply is done."
        isOn={switches.replies}
        onChange={(isOn) => flip('replies', isOn)}
      />
      <LabelledSwitch
        title="When Korvu needs you"
        description="A question, a computer to use, or something to type in."
        isOn={switches.asks}
        onChange={(isOn) => flip('asks', isOn)}
      />
    </Section>
  );
}
