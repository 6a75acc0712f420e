/*
 * Puts a working composer at the bottom of the page and, above it, its parts with samples passed
 * in by hand. The switches of the first section act on the docked composer through props, and
 * "Fill" through its ref. The lower sections never touch that composer: the strips and session
 * lines are fixed, while the last capsule shares the notice and waiting state between its buttons
 * and the pieces it holds. Nothing is sent anywhere, since a timer stands for the sending.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { StripView } from '@/composer/limit-strip/strip-view';
import { LimitStrip } from '@/composer/limit-strip/limit-strip';
import { CodeSessionLines } from '@/composer/code-session-lines';
import { Capsule } from '@/composer/capsule';
import { Composer } from '@/composer/composer';
import { ComposerField } from '@/composer/composer-field';
import { ComposerNotice } from '@/composer/composer-notice';
import { LeadingButton } from '@/composer/leading-button';
import type { Notice } from '@/attachments/notice';
import { RoundButton } from '@/composer/round-button';
import type { ComposerHandle } from '@/composer/use-composer-handle';
import { WaitingMessages } from '@/composer/waiting-messages';
import { createStore } from '@/foundation/store';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * One round button is drawn for each mode, and all but 'busy' are enabled.
 */
const MODES = ['voice', 'send', 'steer', 'queue', 'stop', 'done', 'busy'] as const;

/**
 * One message with long text that steers, and one with no text but two attachments that doesn't,
 * so the list has to cope with empty content.
 */
const WAITING = [
  { id: 'a', content: 'Keep it shorter, please, and leave the second table out of it altogether', steer: true },
  { id: 'b', content: '', attachments: [1, 2], steer: false },
];

const NOTICES: Notice[] = [
  { message: 'You’ve used 80% of this week · Resets Mon', tone: 'limit', action: 'upgrade' },
  { message: 'Korvu can’t use your microphone. Allow it in Settings.', action: 'settings' },
];

/**
 * Supplies null for the fields a strip doesn't use. It must be spread first in each entry, or its
 * nulls would wipe out what the entry sets.
 */
const PLAIN = { detail: null, meter: null, glyph: null, glyphLabel: null, chip: null, action: null };
/**
 * The page uses kind as the key, so no two strips may share one.
 */
const STRIPS: StripView[] = [
  { ...PLAIN, kind: 'blocked', line: 'You’ve used this session’s limit', detail: 'Resets in 2h 5m', glyph: 'limit', action: { emphasis: 'secondary', reason: 'session_exhausted' } },
  { ...PLAIN, kind: 'free', line: 'You’re on Tolvi · 62% of this week used', meter: 62, glyph: 'boost', action: { emphasis: 'primary', reason: 'general' } },
  { ...PLAIN, kind: 'boost', line: 'Limits boosted', detail: '1h 12m left', chip: '1.5×' },
];
/**
 * Drawn twice, as it is and with the state 'failed'. The state is the key there, so the two must
 * differ.
 */
const SESSION = { id: 's', state: 'asked', title: 'Fix tests', project: 'api' };
const TARGET = { threadKey: 't', taskId: 's', label: 'A session with an uncommonly long name that says what it is about' };

const TAGGED = 'Compare @sunset.png with the one from last year and tell me which of them has the warmer light.';
const PICTURE =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"%3E%3Cpath fill="%23e8663d" d="M0 0h9v9H0z"/%3E%3C/svg%3E';
const TAGS = [{ start: 8, end: 19, mention: { id: 'image:1', previewUrl: PICTURE } }];
/**
 * Made once for the module, so the field gets the same store at each drawing. Its value starts as
 * false, and no code here sets it.
 */
const NO_FOCUS = createStore(false);
const nothing = () => {};

/** The composer in use, and its pieces in the states that are hard to bring about. */
export default function ComposerPage() {
  // Null until the composer is mounted, hence the ?. in "Fill".
  const composer = useRef<ComposerHandle>(null);
  // Turned on only by the switch, not by sending. The composer's onStop turns it off, and so the
  // switch goes dark too.
  const [running, setRunning] = useState(false);
  const [fails, setFails] = useState(false);
  const [temporary, setTemporary] = useState(false);
  // An index into NOTICES, with -1 for none. "Next notice" goes -1, 0, 1 and back to -1. At -1 the
  // lookup gives undefined, which ?? turns into null for ComposerNotice. Holding the leading
  // button shows notice 0, and letting go without a point shows notice 1.
  const [notice, setNotice] = useState(-1);
  // Shared by the switch, the list and the leading button. Opening the menu sets it, which fills
  // the list and puts the button into its cancelling look; cancelling, or removing any one
  // message, clears the whole list.
  const [waits, setWaits] = useState(false);

  // Answers after 1.5 s, which leaves time to see the composer while it sends. It resolves to
  // false for a failure and doesn't reject. The value of fails is the one from the drawing that
  // made this function, so turning the switch during the wait doesn't change a send already begun.
  const send = () => new Promise<boolean>((resolve) => setTimeout(() => resolve(!fails), 1500));

  return (
    <View style={styles.page}>
      <Stage>
        <Section title="Composer">
          <Choice label="Reply under way" chosen={running} onPress={() => setRunning(!running)} />
          <Choice label="Sends fail" chosen={fails} onPress={() => setFails(!fails)} />
          <Choice label="Temporary" chosen={temporary} onPress={() => setTemporary(!temporary)} />
          <Choice label="Fill" onPress={() => composer.current?.fill('Plan three days in Lisbon for two people who like tiles.')} />
        </Section>
        <Section title="Round button">
          {MODES.map((mode) => (
            <RoundButton key={mode} mode={mode} enabled={mode !== 'busy'} onPress={nothing} />
          ))}
        </Section>
        <Section title="Limits and sessions" stacked>
          {STRIPS.map((view) => (
            <Capsule key={view.kind}>
              <LimitStrip view={view} onUpgrade={nothing} />
              <View style={styles.foot} />
            </Capsule>
          ))}
          {[SESSION, { ...SESSION, state: 'failed' }].map((lead) => (
            <Capsule key={lead.state}>
              <CodeSessionLines
                notice={{ lead, more: 2 }}
                target={TARGET}
                onPick={nothing}
                onDismiss={nothing}
                onClear={nothing}
                onTarget={nothing}
              />
              <View style={styles.foot} />
            </Capsule>
          ))}
        </Section>
        <Section title="Above the field" stacked>
          <Choice label="Next notice" onPress={() => setNotice(notice === NOTICES.length - 1 ? -1 : notice + 1)} />
          <Choice label="Waiting messages" chosen={waits} onPress={() => setWaits(!waits)} />
          <Capsule>
            <ComposerNotice
              notice={NOTICES[notice] ?? null}
              onDismiss={() => setNotice(-1)}
              onUpgrade={nothing}
              onTarget={nothing}
            />
            <WaitingMessages waiting={waits ? WAITING : []} onRemove={() => setWaits(false)} onTarget={nothing} />
            <View style={styles.row}>
              <LeadingButton
                cancelling={waits}
                onCancel={() => setWaits(false)}
                onOpenMenu={() => setWaits(true)}
                hold={{ onHold: () => setNotice(0), onHoldMove: nothing, onHoldEnd: (point) => point ?? setNotice(1) }}
              />
              <View style={styles.field}>
                <ComposerField
                  value={TAGGED}
                  tags={TAGS}
                  placeholder=""
                  fieldFocus={NO_FOCUS}
                  onChangeText={nothing}
                  onSelectionChange={nothing}
                  onFocus={nothing}
                  onBlur={nothing}
                  onSendKey={nothing}
                />
              </View>
              <RoundButton mode="send" enabled onPress={nothing} />
            </View>
          </Capsule>
        </Section>
      </Stage>
      <View style={styles.dock}>
        <Composer ref={composer} onSend={send} running={running} onStop={() => setRunning(false)} temporary={temporary} />
      </View>
    </View>
  );
}

/**
 * The dock is placed absolutely against the page, so it floats over the stage and takes no room
 * from it.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  dock: { position: 'absolute', left: 12, right: 12, bottom: 17 },
  row: { flexDirection: 'row', alignItems: 'flex-end', padding: 2 },
  field: { flex: 1 },
  foot: { height: 10 },
});
