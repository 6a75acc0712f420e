/*
 * Shows the devices on which the person is signed in, the last used first, and signs out any but
 * the current one. `useSessions` loads the list and guards it with a counter, so that only the
 * newest load may change what is shown. After a device is signed out the list is loaded again,
 * while the old one stays on screen. Signing out goes through `useAccountAction`, so one runs at a
 * time and a failure ends in an alert.
 */
import { useClerk, useSession, useUser } from '@clerk/expo';
import { useEffect, useRef, useState } from 'react';

import { describeClerkError, UNREACHABLE } from '@/auth/error-words';
import { agreesTo } from '@/controls/agrees-to';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { useSteadyCallback } from '@/platform/steady-callback';
import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel, disabled, fixedSize, lineLimit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { ACCOUNT_ROUTES } from '../account/account-routes';
import { useAccountAction } from './account-action';
import { deviceDetail, deviceName, type Device } from './device-words';
import { GuardedPage } from './guarded-page';

export default function DevicesPage() {
  const { user } = useUser();
  return user && <DevicesForm key={user.id} />;
}

/**
 * Exactly one of the three is shown: the loading row, the message with "Try again", or the list.
 */
type Load = { state: 'loading' } | { state: 'failed'; message: string } | { state: 'ready'; sessions: readonly Device[] };

const LOADING: Load = { state: 'loading' };

/** Without a connection the kit tries for more than half a minute. The person is told sooner. */
const PATIENCE_MS = 8000;

/**
 * A device with no known time counts as 0 and so sorts to the end.
 */
const lastActive = ({ lastActiveAt }: Device) => lastActiveAt?.getTime() ?? 0;

async function activeSessions(kit: ReturnType<typeof useClerk>): Promise<Device[]> {
  // Asked without a connection, a user gives an empty list, now and ever after. Renewing them fails then, and brings a
  // user who asks anew.
  await kit.user?.reload();
  // Without a user there are no sessions, which gives an empty list and not a failure.
  const sessions = (await kit.user?.getSessions()) ?? [];
  // The filter makes a new array, so sorting leaves the one from the kit as it was. Last uses at
  // 100, 300 and none come out as 300, 100, none.
  return sessions.filter(({ status }) => status === 'active').sort((a, b) => lastActive(b) - lastActive(a));
}

function useSessions() {
  const kit = useClerk();
  const [load, setLoad] = useState(LOADING);
  // The number of the newest load. Each load keeps its own and compares: if a second one starts,
  // the first holds 1 against 2 and its outcome is dropped.
  const latest = useRef(0);

  const reload = useSteadyCallback(async () => {
    const own = (latest.current += 1);
    const isLatest = () => own === latest.current;
    // A list already on screen stays during a reload. After a failure the loading row comes back.
    setLoad((current) => (current.state === 'ready' ? current : LOADING));
    // Serves both the timer and the catch. A load that has been overtaken can't put its message
    // over a newer one.
    const fail = (message: string) => {
      if (isLatest()) setLoad({ state: 'failed', message });
    };
    // Only tells the person sooner and doesn't stop the request. If the sessions arrive after 8
    // seconds and no newer load has begun, the list still replaces the message.
    const timer = setTimeout(fail, PATIENCE_MS, UNREACHABLE);
    try {
      const sessions = await activeSessions(kit);
      if (isLatest()) setLoad({ state: 'ready', sessions });
    } catch (error) {
      fail(describeClerkError(error, "Couldn't load your devices. Try again."));
    }
    // Reached after success and failure alike. Left running, the timer would turn a loaded list
    // into a failure.
    clearTimeout(timer);
  });
  useEffect(() => {
    void reload();
    // Raising the number on unmount makes any load under way outdated, so it sets no more state.
    return () => void (latest.current += 1);
  }, [reload]);
  return { load, reload };
}

function DevicesForm() {
  const { session } = useSession();
  const { guard, busy, run, tell } = useAccountAction(ACCOUNT_ROUTES.devices);
  const { load, reload } = useSessions();
  // Read once on mount, so all ages are measured from the same moment and don't shift between
  // renders.
  const [now] = useState(Date.now);

  const signOut = async (device: Device) => {
    const result = await run(device.id, () => device.revoke(), IN_A_MOMENT);
    if (result.ok) void reload();
    else tell("Couldn't sign that device out", result.message);
  };
  const ask = async (device: Device) => {
    const words = "It'll need to sign in again to use Korvu.";
    if (await agreesTo('Sign out', `Sign out of this ${deviceName(device)}?`, words)) void signOut(device);
  };

  // With one device there is nothing to tap, as the current one has no menu.
  const note = load.state === 'ready' && load.sessions.length > 1 ? 'Tap a device to sign it out.' : null;
  return (
    <GuardedPage title="Devices" guard={guard} reason="to sign a device out">
      <Section footer={<SectionFooter error={load.state === 'failed' ? load.message : null}>{note}</SectionFooter>}>
        {load.state === 'loading' && <LoadingRow />}
        {load.state === 'failed' && <Button label="Try again" onPress={() => void reload()} />}
        {load.state === 'ready' &&
          load.sessions.map((device) => {
            const detail = deviceDetail(device, now);
            const label = <RowLabel title={deviceName(device)} subtitle={detail || undefined} />;
            // The current device is shown as a plain row: it can't be signed out from here.
            if (device.id === session?.id) {
              return (
                <HStack key={device.id}>
                  {label}
                  <Spacer />
                  <Text modifiers={HERE}>This device</Text>
                </HStack>
              );
            }
            return (
              <Menu
                key={device.id}
                label={label}
                modifiers={[accessibilityLabel([deviceName(device), detail].filter(Boolean).join(', ')), disabled(busy !== null)]}
              >
                <Button role="destructive" label="Sign out" onPress={() => ask(device)} />
              </Menu>
            );
          })}
      </Section>
    </GuardedPage>
  );
}

/**
 * Keeps "This device" whole on one line, so that a long name beside it gives way.
 */
const HERE = [QUIET, lineLimit(1), fixedSize()];
