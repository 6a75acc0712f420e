/*
 * Shows the Connection section of a server's form, with rows to connect, test or disconnect and
 * the outcome of a test below them. The work and its state live in the form passed in; the section
 * decides what to offer from the server, the way it signs in and what is in progress. Once there
 * is a result, it takes the place of the standing in the footer, so the two can't contradict each
 * other.
 */
import { useColors } from '@/foundation/theme/theme';
import { font, foregroundStyle } from '@/kit/modifiers';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { ActionRow, QuietActionRow } from '@/kit/rows/action-row';
import { QUIET } from '@/kit/rows/bare-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { usePendingSignIn } from '@/store/browser-sign-in';
import { PLAN_REQUIRED } from '@/store/failure-words';

import { serverStanding, toolsLine, type TestResult } from './connection-test';
import type { OwnServer } from './use-own-items';
import type { ServerFormState } from './use-server-form';

/** How a server stands, and whether it answers. */
export function ServerConnection({ server, form }: { server: OwnServer | null; form: ServerFormState }) {
  const seePlans = useOpenPlans();
  // A sign-in that is still pending turns the rows off just as the form's own work does.
  const isPending = usePendingSignIn() !== null;
  const { signsIn, busy, result, signingIn, urlReady, signIn, test, disconnect } = form;
  // A server not yet added counts as neither connected nor expired.
  const isConnected = server?.oauthConnected ?? false;
  const isExpired = server?.needsReauth ?? false;

  // Connecting needs a server that has been added. One that is connected but expired gets
  // Reconnect, Test connection and Disconnect together.
  const connects = signsIn && server !== null && (!isConnected || isExpired);
  // A server with headers can be tested even before it is added, an OAuth one only once it is
  // connected. A new OAuth server therefore has no Connection section at all.
  const tests = !signsIn || isConnected;
  if (!connects && !tests) return null;
  const off = busy !== null || isPending;
  const standing = server && !result ? serverStanding(server) : null;
  return (
    <Section
      header={<SectionHeader>Connection</SectionHeader>}
      footer={<SectionFooter error={standing?.bad ? standing.text : null}>{standing?.bad ? null : standing?.text}</SectionFooter>}
    >
      {connects && <ActionRow title={isExpired ? 'Reconnect' : 'Connect'} busy={signingIn} off={off} onPress={signIn} />}
      {tests && <QuietActionRow title="Test connection" busy={busy === 'test'} unavailable={off || !urlReady} onPress={test} />}
      {signsIn && isConnected && (
        <ActionRow title="Disconnect" busy={busy === 'disconnect'} off={off} onPress={disconnect} />
      )}
      {result && <TestResultRow result={result} />}
      {result?.status === 'needs-plan' && <ActionRow title="See plans" onPress={seePlans} />}
    </Section>
  );
}

const DETAIL = [font({ textStyle: 'subheadline' }), QUIET];

function wordsOf(result: TestResult): { title: string; detail?: string } {
  // There is no default on purpose of type checking: a status added to TestResult without a case
  // here would let the function end without a value, which strict TypeScript reports.
  switch (result.status) {
    case 'connected':
      return { title: 'Connected', detail: toolsLine(result.tools) };
    case 'failed':
      // The title tells a failed test after saving from a plain one, so the person knows the
      // changes were kept.
      return { title: result.saved ? "Saved, but it couldn't connect" : "Couldn't connect", detail: result.error };
    case 'needs-plan':
      return { title: PLAN_REQUIRED };
  }
}

function TestResultRow({ result }: { result: TestResult }) {
  const { danger, foreground } = useColors();
  const { title, detail } = wordsOf(result);
  return (
    <VStack alignment="leading" spacing={2}>
      <Text modifiers={[foregroundStyle(result.status === 'failed' ? danger : foreground)]}>{title}</Text>
      {detail ? <Text modifiers={DETAIL}>{detail}</Text> : null}
    </VStack>
  );
}
