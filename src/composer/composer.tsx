import { useEffect, useRef, useState, type Ref } from 'react';
import { StyleSheet, type HostInstance, type TextInput } from 'react-native';

import { useCodeTarget } from '@/code/code-target';
import { FitHeight } from '@/controls/fit-height';
import type { FlightOrigin } from '@/flights/flights';
import { press } from '@/foundation/haptics';
import { createStore, useStore } from '@/foundation/store';
import { FieldFrame } from '@/platform/field-frame';
import { windowRectNow } from '@/platform/view-rects';

import type { ComposedMessage } from './composed-message';
import { useSending } from './use-sending';
import { Capsule } from './capsule';
import { ComposerField } from './composer-field';
import { ComposerNotice } from './composer-notice';
import { replyEnterPref } from './composer-prefs';
import { FIELD_PAD_X, INSET, RADIUS } from './metrics';
import { useNotice } from './notice';
import { useOpenUpgrade } from './open-screens';
import { RoundButton } from './round-button';
import { roundFace } from './round-face';
import { useComposerHandle, type ComposerHandle } from './use-composer-handle';
import { useComposerHeight, type HeightListener } from './use-composer-height';
import { useComposerLimits } from './use-composer-limits';
import { useDraft } from './use-draft';
import { useFocusAfterKeyboard } from './use-focus-after-keyboard';
import { WaitingMessages } from './waiting-messages';

interface Props {
  ref?: Ref<ComposerHandle>;
  /** Comes true when the message was sent. The person has been told when it was not. */
  onSend: (message: ComposedMessage) => Promise<boolean>;
  /** A reply is being written in this chat. */
  running: boolean;
  onStop: () => void;
  /** Told together with the keyboard that comes or goes. */
  onFocusChange?: (isFocused: boolean) => void;
  onHeightChange?: HeightListener;
  /** The chat is not saved. */
  temporary?: boolean;
  /** Null for a chat that has no thread yet. */
  threadId?: string | null;
}

/** The chat's message box: a capsule that grows upwards with what stands in it. */
export function Composer({
  ref,
  onSend,
  running,
  onStop,
  onFocusChange,
  onHeightChange,
  temporary = false,
  threadId = null,
}: Props) {
  const field = useRef<TextInput>(null);
  const { draft, text } = useDraft(field);
  const { notice, say, dismiss } = useNotice();
  const codeTarget = useCodeTarget(threadId);
  const { report } = useComposerHeight(onHeightChange);
  const openUpgrade = useOpenUpgrade();
  useComposerLimits({ notice, say });
  useComposerHandle(ref, { field, draft, clearNotice: dismiss });

  const [fieldFocus] = useState(() => createStore(false));
  const focusHandlers = useFocusAfterKeyboard((isFocused) => {
    fieldFocus.set(isFocused);
    onFocusChange?.(isFocused);
  });

  const targetId = codeTarget?.taskId;
  useEffect(() => {
    if (targetId) field.current?.focus();
  }, [targetId]);

  const { waiting, send, sendWhileReplying, takeBack } = useSending({
    draft,
    threadId,
    codeTarget,
    say,
    onSend,
    measure: () => measureWords(field.current, draft.get().text),
  });

  const replyEnter = useStore(replyEnterPref);
  const { mode, enabled, canSend } = roundFace({
    hasContent: text.trim() !== '',
    hasFiles: false,
    readiness: 'empty',
    dictation: 'idle',
    running,
    whileReplying: codeTarget ? 'queue' : replyEnter,
    disabled: false,
    voice: false,
  });
  const goesMeanwhile = mode === 'steer' || mode === 'queue';

  const submit = () => void (goesMeanwhile ? sendWhileReplying(mode) : send());
  const submitOtherWay = () => void sendWhileReplying(mode === 'steer' ? 'queue' : 'steer');
  const stop = () => {
    press();
    onStop();
  };

  return (
    <Capsule>
      <ComposerNotice
        notice={notice}
        onDismiss={dismiss}
        onUpgrade={(reason) => {
          field.current?.blur();
          openUpgrade(reason);
        }}
        onTarget={(height) => report('notice', height)}
      />
      <WaitingMessages
        waiting={waiting}
        onRemove={(id) => void takeBack(id)}
        onTarget={(height) => report('waiting', height)}
      />
      <FieldFrame focusField={() => field.current?.focus()} style={styles.row}>
        <FitHeight onTarget={(height) => report('field', height)} style={styles.field}>
          <ComposerField
            ref={field}
            value={text}
            placeholder={codeTarget ? `Message ${codeTarget.label}` : temporary ? 'Ask without saving' : 'Ask Korvu'}
            fieldFocus={fieldFocus}
            onChangeText={draft.change}
            onSelectionChange={draft.select}
            {...focusHandlers}
            onSendKey={() => {
              if (canSend) submit();
            }}
          />
        </FitHeight>
        <RoundButton
          mode={mode}
          enabled={enabled}
          onPress={mode === 'stop' ? stop : submit}
          onLongPress={goesMeanwhile ? submitOtherWay : undefined}
        />
      </FieldFrame>
    </Capsule>
  );
}

/** Where the words of the draft stand in the window. */
function measureWords(field: TextInput | null, text: string): FlightOrigin | null {
  const rect = field && text.trim() !== '' ? windowRectNow(field as unknown as HostInstance) : null;
  if (!rect) return null;
  const width = Math.max(0, rect.width - 2 * FIELD_PAD_X);
  return { text: { ...rect, x: rect.x + FIELD_PAD_X, width }, tiles: [] };
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', padding: INSET },
  // The text begins where the capsule's corner has ended.
  field: { flex: 1, marginLeft: RADIUS - INSET - 2 * FIELD_PAD_X },
});
