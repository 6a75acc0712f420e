import { memo, useCallback, useMemo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AnswerTile } from '@/controls/answer-tile';
import { useAnnounced } from '@/controls/form/announced';
import { PillButton } from '@/controls/pill-button';
import { openLink } from '@/foundation/open-link';
import { useSteadyCallback } from '@/platform/steady-callback';
import { tellFailure } from '@/foundation/tell-failure';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { links } from '@/platform/links';
import { hostOf } from '@/prose/sources';
import { ChatQuestion } from '@/questions/chat-question';
import type { SecureAsk } from '@/secure/secure-ask';
import { SecureForm } from '@/secure/secure-form';

import type { Decision, QuestionAnswer } from '../sessions/code-tasks-api';
import { ApprovalCard, type Approval, type ApprovalKind } from './approval-card';
import { wordsOf, type ApprovalAsk, type CodeAsk, type QuestionAsk, type SecretAsk } from './code-ask';
import { useAskFlight } from './use-ask-flight';
import { codeAskedAs, toFormQuestion } from './use-code-ask-question';

type Flight = ReturnType<typeof useAskFlight>;

interface Props {
  ask: CodeAsk;
  threadId: string | null;
  /** It is no longer asked, and folds away. */
  leaving?: boolean;
}

/** Something that a code session asks, with the form to answer it. */
export const CodeAskCard = memo(function CodeAskCard({ ask, threadId, leaving = false }: Props) {
  const styles = useStyles();
  const flight = useAskFlight(ask, threadId);
  const problem = flight.flying || ask.kind === 'secret' ? undefined : ask.error;

  const isElsewhere = ask.kind === 'approval' && ask.external;
  // The form of a question says by itself why it wasn't sent.
  const said = problem ?? (ask.kind === 'approval' ? flight.refusal : undefined);
  useAnnounced(isElsewhere ? undefined : said, 'urgent');

  if (ask.kind === 'secret') return <SecretCard ask={ask} leaving={leaving} flight={flight} />;
  if (isElsewhere) return <AnsweredElsewhere ask={ask} problem={problem} />;
  return (
    <View style={styles.card}>
      <Text numberOfLines={1} style={styles.line}>
        {`${ask.session} on ${ask.computer}`}
      </Text>
      {ask.kind === 'question' ? (
        <QuestionCard ask={ask} threadId={threadId} flight={flight} />
      ) : (
        // Another command gets a card of its own, which has to stand still before it takes a press.
        <PermissionCard key={`${flight.failures} ${wordsOf(ask)}`} ask={ask} flight={flight} />
      )}
      {said && <Text style={styles.problem}>{said}</Text>}
    </View>
  );
});

function QuestionCard({ ask, threadId, flight: { send, flying } }: { ask: QuestionAsk; threadId: string | null; flight: Flight }) {
  const { questions } = ask;
  const asked = useMemo(() => questions.map(toFormQuestion), [questions]);
  return (
    <ChatQuestion
      questions={asked}
      askedAs={codeAskedAs(ask)}
      threadId={threadId}
      open
      asking
      answered={false}
      pending={flying}
      submit={async ({ answers }) => {
        const given = answers.map(({ id, skipped, selected, text }): QuestionAnswer =>
          skipped ? { id, skipped } : { id, ...(selected && { selected }), ...(text && { text }) },
        );
        return (await send({ kind: 'question', answers: given })).ok;
      }}
    />
  );
}

const APPROVALS = new Map<string, ApprovalKind>([
  ['command', 'command'],
  ['file-read', 'fileRead'],
  ['file-change', 'fileChange'],
]);

function PermissionCard({ ask, flight: { send, flying, away } }: { ask: ApprovalAsk; flight: Flight }) {
  const { what, detail = '', reason, app } = ask;
  const approval = useMemo(
    (): Approval => ({ kind: APPROVALS.get(what) ?? 'app', detail, reason, app, answered: away }),
    [what, detail, reason, app, away],
  );
  const answer = useSteadyCallback((decision: Decision) => void send({ kind: 'approval', decision }));
  return <ApprovalCard approval={approval} answerable={!flying} answer={answer} />;
}

/** A permission that has to be given in the coding tool. */
function AnsweredElsewhere({ ask, problem }: { ask: ApprovalAsk; problem?: string }) {
  const styles = useStyles();
  const { session, computer, detail, reason, sessionUrl } = ask;
  const lines = [
    `${session} · ${computer}`,
    detail ?? reason ?? 'Permission requested',
    problem ?? 'This permission needs a response in Dovra Code.',
  ];
  useAnnounced(lines.join('\n'), 'urgent');
  const open = useCallback(() => {
    if (sessionUrl) links.open(sessionUrl).catch(() => tellFailure(`Open Dovra Code on ${computer}`));
  }, [sessionUrl, computer]);
  return (
    <View style={styles.card}>
      {lines.map((line, index) => (
        <Text key={index} style={styles.line}>
          {line}
        </Text>
      ))}
      {sessionUrl && (
        <View style={row.start}>
          <PillButton glass label="Open in Dovra" onPress={open} />
        </View>
      )}
    </View>
  );
}

/** The form for what a session wants to fill in, if there is one here. */
function formKindOf({ fields = [] }: SecretAsk): SecureAsk['kind'] | undefined {
  if (fields.length < 2) return 'secret';
  return fields.length === 2 && fields.filter(({ shown }) => shown).length === 1 ? 'login' : undefined;
}

function SecretCard({ ask, leaving, flight: { send, flying, failures } }: { ask: SecretAsk; leaving: boolean; flight: Flight }) {
  const styles = useStyles();
  const { session, computer, label, fields = [], key, url } = ask;
  const kind = formKindOf(ask);
  if (!kind) {
    return <AnswerTile quiet name={`${session} on ${computer}`} value={`${label}: answer this one in Dovra Code`} />;
  }
  const [first, second] = fields;
  const secureAsk: SecureAsk = {
    id: ask.ask,
    label: (!second && first?.label) || label,
    site: session,
    kind,
    length: null,
    device: computer,
    key,
  };
  return (
    <View style={styles.card}>
      <SecureForm
        // What is typed for one secret goes to no other.
        key={wordsOf(ask)}
        returns={failures}
        leaving={leaving}
        ask={secureAsk}
        about={ask.reason}
        note={`Sealed here and handed to the session on ${computer}. Not kept in this chat.`}
        problem={flying ? undefined : ask.error}
        onSend={(text) => send({ kind: 'secret', text })}
        onDecline={() => send({ kind: 'decline' })}
      />
      {url && (
        <Pressable role="link" aria-label={`Open ${hostOf(url)}`} hitSlop={8} onPress={() => openLink(url)} style={row.start}>
          <Text numberOfLines={1} style={styles.link}>
            Get it from {hostOf(url)}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const row = StyleSheet.create({ start: { alignSelf: 'flex-start', maxWidth: '100%' } });

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: 480, gap: spacing.sm },
  line: { ...typography.footnote, color: colors.foregroundMuted },
  problem: { ...typography.footnote, color: colors.danger },
  link: { ...typography.footnote, textDecorationLine: 'underline', color: colors.foregroundSoft },
}));
