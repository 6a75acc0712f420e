import { useConvex } from 'convex/react';

import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { Button } from '@/kit/button';
import { ProgressView } from '@/kit/progress-view';
import { QUIET } from '@/kit/rows/bare-row';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { cancelLogin } from './subscription-actions';

export const WaitRow = ({ children }: { children: string }) => (
  <HStack>
    <Text modifiers={[QUIET]}>{children}</Text>
    <Spacer />
    <ProgressView />
  </HStack>
);

/** Calls a sign-in off. */
export function CancelSection({ provider, note }: { provider: string; note?: string }) {
  const client = useConvex();
  const { run } = useTask();
  const cancel = async () => {
    const outcome = await cancelLogin(client, provider);
    if (!outcome.ok) tellFailure("Couldn't cancel the sign-in", outcome.message);
  };
  return (
    <Section footer={<SectionFooter>{note}</SectionFooter>}>
      <Button role="cancel" label="Cancel" onPress={() => void run(cancel)} />
    </Section>
  );
}
