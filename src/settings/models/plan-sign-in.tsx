import { useConvex } from 'convex/react';

import { tellFailure } from '@/foundation/tell-failure';
import { useColors } from '@/foundation/theme/theme';
import { useTask } from '@/foundation/use-task';
import { Button } from '@/kit/button';
import { foregroundStyle } from '@/kit/modifiers';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { FactRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';

import { CodeSignIn } from './code-sign-in';
import { DeviceSignIn } from './device-sign-in';
import { TOOLS_STILL_COUNT } from './locked-row';
import { CancelSection, WaitRow } from './sign-in-rows';
import { cancelLogin, startLogin } from './subscription-actions';
import type { SubscriptionLogin, SubscriptionRecord } from './subscription-record';

function useStartLogin(provider: string) {
  const client = useConvex();
  const { busy, run } = useTask();
  const start = () =>
    void run(async () => {
      const outcome = await startLogin(client, provider);
      if (outcome.ok) return;
      tellFailure("Couldn't start the sign-in", outcome.message);
    });
  return { starting: busy, start };
}

export function NotConnected({ subscription }: { subscription: SubscriptionRecord }) {
  const { provider, state, tool, maker } = subscription;
  const { starting, start } = useStartLogin(provider);
  const isExpired = state === 'expired';
  return (
    <>
      <Section
        footer={
          <SectionFooter>
            {isExpired
              ? 'The sign-in has stopped working. Connect it again to use its models.'
              : `Uses ${tool}, on your own plan with ${maker}. ${TOOLS_STILL_COUNT}`}
          </SectionFooter>
        }
      >
        <FactRow label="Status" value={isExpired ? 'Expired' : 'Not connected'} />
      </Section>
      <Section>
        <PrimaryButton
          label={isExpired ? 'Connect again' : 'Connect'}
          busy={starting}
          onPress={start}
          modifiers={BARE_ROW}
        />
      </Section>
    </>
  );
}

interface SignInProps {
  subscription: SubscriptionRecord;
  login: SubscriptionLogin;
}

/** Follows a sign-in through what the backend says of it. */
export function SignIn({ subscription, login: { status, url, code, answered, error } }: SignInProps) {
  if (status === 'failed') return <FailedSignIn provider={subscription.provider} error={error} />;
  if (status !== 'waiting' || !url) {
    return (
      <>
        <Section>
          <WaitRow>Starting the sign-in</WaitRow>
        </Section>
        <CancelSection provider={subscription.provider} />
      </>
    );
  }
  return subscription.connect === 'code' ? (
    <CodeSignIn subscription={subscription} url={url} answered={answered} />
  ) : (
    <DeviceSignIn subscription={subscription} url={url} code={code} />
  );
}

function FailedSignIn({ provider, error }: { provider: string; error?: string }) {
  const client = useConvex();
  const { danger } = useColors();
  const { starting, start } = useStartLogin(provider);
  const dismissal = useTask();
  const dismiss = async () => {
    const outcome = await cancelLogin(client, provider);
    if (!outcome.ok) tellFailure("Couldn't dismiss that", outcome.message);
  };
  return (
    <Section>
      <Text modifiers={[foregroundStyle(danger)]}>{error ?? "The sign-in couldn't be finished."}</Text>
      <Button label={starting ? 'Starting…' : 'Try again'} onPress={start} />
      <Button role="cancel" label="Dismiss" onPress={() => void dismissal.run(dismiss)} />
    </Section>
  );
}
