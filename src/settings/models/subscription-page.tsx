import { useEffect, useRef } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { succeed } from '@/foundation/haptics';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';
import { usePendingSignIn, useSignInWatch } from '@/store/browser-sign-in';

import { LoadingSection } from '../loading-section';
import { Connected, Locked } from './connected-plan';
import { KeyEntry } from './key-entry';
import { NotConnected, SignIn } from './plan-sign-in';
import { signInKey } from './sign-in-page';
import { useSubscriptionRecords, type SubscriptionRecord } from './subscription-record';
import { ThroughComputer } from './through-computer';

/** One plan or key of the person's own. */
export default function SubscriptionPage({ param }: { param: string | null }) {
  const { records, loaded } = useSubscriptionRecords();
  const subscription = records.find(({ provider }) => provider === param);
  if (subscription) {
    return (
      <SettingsPage title={subscription.name}>
        <SubscriptionBody subscription={subscription} />
      </SettingsPage>
    );
  }
  return (
    <SettingsPage title="Subscription">
      {loaded ? (
        <Unavailable title="This subscription isn't here" description="Go back and try again." symbol="person.badge.key" />
      ) : (
        <LoadingSection />
      )}
    </SettingsPage>
  );
}

function SubscriptionBody({ subscription }: { subscription: SubscriptionRecord }) {
  const { provider, state, connect, login, device } = subscription;
  const isFree = usePaidPlan() === false;
  const isReady = state === 'ready';
  const key = signInKey(provider);
  const isInBrowser = usePendingSignIn() === key;
  useSignInWatch(key, isReady);

  const wasReady = useRef(isReady);
  useEffect(() => {
    // A sign-in in the browser gives its own cue.
    if (isReady && !wasReady.current && !isInBrowser) succeed();
    wasReady.current = isReady;
  }, [isReady, isInBrowser]);

  if (device) return <ThroughComputer subscription={subscription} device={device} locked={isFree} />;
  if (isFree) return <Locked subscription={subscription} />;
  if (isReady) return <Connected subscription={subscription} />;
  if (connect === 'key') return <KeyEntry subscription={subscription} />;
  if (login) return <SignIn subscription={subscription} login={login} />;
  return <NotConnected subscription={subscription} />;
}
