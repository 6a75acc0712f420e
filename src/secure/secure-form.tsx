import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import IconX from '@tabler/icons-react-native/IconX';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Text, View, type TextInput } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { IconButton } from '@/controls/icon-button';
import { PillButton } from '@/controls/pill-button';
import { Surface } from '@/controls/surface';
import type { Outcome } from '@/foundation/backend/outcome';
import { fail } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { keepsFieldFocus } from '@/platform/small-differences';
import { breaksLongWords } from '@/platform/styles';

import { loadSeal } from './load-seal';
import { isTypedOn, leadToForm, noteSent, noteTypedOn, openForm } from './open-forms';
import { MAX_SECRET_CHARS } from './secret-limit';
import { enteredText, isWholeCode, NO_VALUES, placeLine, type SecureAsk, type SecureValues } from './secure-ask';
import { SecureFields } from './secure-inputs';

const CLOSE = { sf: 'xmark', fallback: IconX } as const;
const UP = { sf: 'arrow.up', fallback: IconArrowUp } as const;

const TOO_LONG = `That's too long. At most ${MAX_SECRET_CHARS} characters can be sent.`;

interface Props {
  ask: SecureAsk;
  /** A line under the title. */
  about?: string;
  note: string;
  /** What is wrong when the form first shows, or begins anew. */
  problem?: string;
  /** It only stands there until it has gone. */
  leaving?: boolean;
  /** How often what was sent has come back. The form then begins anew, with the person still in its field. */
  returns?: number;
  onSend: (text: string) => Promise<Outcome>;
  onDecline: () => Promise<Outcome>;
}

/** Where something private is typed. After a success it stays busy until its place is taken. */
export function SecureForm({ ask, about, note, problem: firstProblem, leaving = false, returns = 0, onSend, onDecline }: Props) {
  const styles = useStyles();
  const [values, setValues] = useState(NO_VALUES);
  const [busy, setBusy] = useState<'sending' | 'declining' | null>(null);
  const [problem, setProblem] = useState(firstProblem);
  // The last digit and a press may come before the form has been drawn anew.
  const isUnderWay = useRef(false);
  const isReady = enteredText(ask, values) !== null;

  const [returned, setReturned] = useState(returns);
  if (returned !== returns) {
    setReturned(returns);
    setValues(NO_VALUES);
    setBusy(null);
    setProblem(firstProblem);
  }
  const first = useRef<TextInput>(null);
  const second = useRef<TextInput>(null);
  const [fields] = useState(() => () => [first.current, second.current].filter((field) => field !== null));
  useLayoutEffect(() => (leaving ? undefined : openForm(fields)), [leaving, fields]);
  useLayoutEffect(() => {
    if (returns === 0) return;
    isUnderWay.current = false;
    leadToForm(fields);
  }, [returns, fields]);

  useEffect(() => {
    // A failure shows when there is something to seal.
    loadSeal().catch(() => {});
  }, []);

  // The reply waits for it, and is read out only at its end.
  useAnnounced(leaving ? undefined : [ask.label, about].filter(Boolean).join('\n'), 'urgent');
  useAnnounced(problem, 'urgent');

  const run = async (kind: 'sending' | 'declining', work: () => Promise<Outcome>) => {
    isUnderWay.current = true;
    setBusy(kind);
    setProblem(undefined);
    const result = await work();
    if (result.ok) return true;
    isUnderWay.current = false;
    fail();
    setBusy(null);
    setProblem(result.message);
    return false;
  };

  const send = async (entered: SecureValues) => {
    const text = enteredText(ask, entered);
    if (text === null || isUnderWay.current) return;
    if (text.length > MAX_SECRET_CHARS) {
      fail();
      setProblem(TOO_LONG);
      return;
    }
    noteSent(fields);
    const isTaken = await run('sending', () => onSend(text));
    // It may have come back meanwhile, and something else be typed.
    if (isTaken && isUnderWay.current) setValues(NO_VALUES);
  };

  const decline = () => {
    if (isUnderWay.current) return;
    void run('declining', onDecline);
  };

  return (
    <Surface style={styles.card}>
      <View style={styles.head}>
        <Icon sf="lock.fill" fallback={IconLockFilled} size={13} ink="foregroundMuted" />
        {/* Never cut: the end of a site's name tells whose it is. */}
        <Text style={styles.place}>{placeLine(ask)}</Text>
        <IconButton icon={CLOSE} size={14} label="Don't enter it" disabled={busy !== null} onPress={decline} />
      </View>
      <View style={styles.words}>
        <Text style={styles.title}>{ask.label}</Text>
        {about !== undefined && <Text style={styles.about}>{about}</Text>}
      </View>
      <SecureFields
        ask={ask}
        values={values}
        // A field that takes no words gives up the keyboard on phones, and Android hands it to the next one.
        onChange={(next) => {
          if (isUnderWay.current) return noteTypedOn();
          if (isTypedOn(fields)) return;
          setValues(next);
          setProblem(undefined);
          if (isWholeCode(ask, next)) void send(next);
        }}
        onSend={() => void send(values)}
        invalid={problem !== undefined}
        first={first}
        second={second}
      />
      <View {...keepsFieldFocus} style={styles.foot}>
        {problem === undefined ? (
          <Text style={styles.note}>{note}</Text>
        ) : (
          <Text numberOfLines={2} style={[styles.note, styles.problem]}>
            {problem}
          </Text>
        )}
        <PillButton
          primary
          label="Send"
          trailing={UP}
          busy={busy === 'sending'}
          disabled={busy === null && !isReady}
          onPress={() => void send(values)}
        />
      </View>
    </Surface>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: { padding: 14, gap: spacing.md, borderRadius: 20 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6, marginVertical: -6, marginRight: -8 },
  place: { ...typography.footnote, ...breaksLongWords, flex: 1, color: colors.foregroundMuted },
  words: { gap: 2 },
  title: { ...typography.callout, fontWeight: '600', color: colors.foreground },
  about: { ...typography.footnote, color: colors.foregroundSoft },
  foot: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  note: { ...typography.caption, flex: 1, color: colors.foregroundMuted },
  problem: { color: colors.danger },
}));
