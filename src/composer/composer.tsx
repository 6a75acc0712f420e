import { useEffect, useRef, useState, type Ref } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';
import { LayoutAnimationConfig } from 'react-native-reanimated';

import { requestVoice, useTakesCalls } from '@/app-state/voice-call-requests';
import { useCodeTarget } from '@/code/sessions/code-target';
import { useComputerOption } from '@/code/computers/use-computer-option';
import { FitHeight } from '@/controls/fit-height';
import { useClosingGuard } from '@/foundation/closing-guard';
import { tap } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { createStore, useStore } from '@/foundation/store';
import { useModelChoice } from '@/models/use-model-choice';
import { hasWebRtc } from '@/platform/capabilities';
import { FieldFrame } from '@/platform/field-frame';
import { endUndo } from '@/platform/keep-undo';
import { pastedMedia } from '@/platform/pasted-media';
import { hasLock } from '@/thread-data/locks';
import { useLock } from '@/thread-data/use-lock';
import { ComposerQuestion } from '@/questions/composer-question';
import { focusForm, useNewestForm } from '@/secure/open-forms';

import { AttachmentTray } from './attachment-tray';
import { Capsule } from './capsule';
import type { ComposedMessage } from './composed-message';
import { ComposerField } from './composer-field';
import { ComposerNotice } from './composer-notice';
import { RecordingStrip } from './dictation/recording-strip';
import { TrailingSlot } from './dictation/trailing-slot';
import { useDictation } from './dictation/use-dictation';
import { insertWords, startMention } from './draft-edits';
import { LeadingButton } from './leading-button';
import { LimitStripSlot } from './limit-strip/limit-strip-slot';
import { measureDraft } from './measure-draft';
import { PlusMenu } from './menu/plus-menu';
import { INSET } from './metrics';
import { useNotice } from './notice';
import { openLibraryPicker, openUpgrade } from './open-screens';
import { ComposerRoom, PalettePanel } from './palette/palette-panel';
import { useComposerList } from './palette/use-composer-list';
import { CAN_SHOW_PHOTOS } from './photos/panels';
import { QuickPhotos } from './photos/quick-photos';
import { RoundButton } from './round-button';
import { ThreadCodeLines } from './thread-code-lines';
import { useComposerFiles, useTileViews } from './use-composer-files';
import { useComposerHandle, type ComposerHandle } from './use-composer-handle';
import { useComposerHeight, type HeightListener } from './use-composer-height';
import { useComposerLimits } from './use-composer-limits';
import { useDraft } from './use-draft';
import { useFocusAfterKeyboard } from './use-focus-after-keyboard';
import { useLongPaste } from './use-long-paste';
import { usePictureTags } from './use-picture-tags';
import { usePlusMenus } from './use-plus-menus';
import { useRoundButton } from './use-round-button';
import { useSending } from './use-sending';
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
  /** The project that such a chat begins in. */
  projectId?: string | null;
  /** Tells chats apart, also those without a thread. */
  chatKey?: string;
  /** The thread that the screen is moving away from. */
  leaving?: string | null;
  /** Something else stands in its place or over it for now. */
  away?: boolean;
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
  projectId = null,
  chatKey = threadId ?? '',
  leaving = null,
  away = false,
}: Props) {
  const field = useRef<TextInput>(null);
  const chat = { threadId, chatKey, projectId, temporary };
  const { draft, text, caret } = useDraft(field, chat);
  const { notice, say, dismiss, withdraw } = useNotice();
  const { total, report } = useComposerHeight(onHeightChange);

  const { uploads, uploadsLocked } = useComposerLimits({ notice, say });
  const { files, addFiles, retry, attach, askAbout } = useComposerFiles({ chat, uploads, say });
  const { attachments } = files;
  // A chat that is not saved goes with the page.
  useClosingGuard(() => temporary && threadId !== null);
  const tiles = useTileViews(files);
  const [flown, setFlown] = useState(false);
  if (flown && attachments.length > 0) setFlown(false);

  const [fieldFocus] = useState(() => createStore(false));
  const isFocused = useStore(fieldFocus);
  const focusHandlers = useFocusAfterKeyboard((isNowFocused) => {
    fieldFocus.set(isNowFocused);
    onFocusChange?.(isNowFocused);
  });

  const lock = useLock(threadId);
  const isLocked = hasLock(lock);
  const { status, startedAt, dictation, start, end } = useDictation({
    threadId,
    chatKey,
    isLocked,
    isAway: away,
    onTranscript(words) {
      const edited = insertWords(draft.get().text, draft.selection, words);
      draft.replace(edited.text, edited.caret);
    },
    onProblem: say,
  });
  const isDictating = status !== 'idle';

  const askForPlan = useSteadyCallback((reason: string) => {
    field.current?.blur();
    openUpgrade(reason);
  });
  const offerUploads = () => askForPlan('uploads_exhausted');
  const onUploadsLocked = uploadsLocked ? offerUploads : undefined;

  const choice = useModelChoice();
  const { palette, images, tags, sentWith } = useComposerList({
    draft,
    text,
    caret,
    attachments: files,
    focused: isFocused && !isDictating,
    reach: choice.custom && choice.model.image ? 'skills' : 'all',
    field,
    say,
    onUploadsLocked,
  });

  // Who has sent a message is still in its field when that leads to a form for a password. Who writes on stays there.
  const secretForm = useNewestForm();
  useEffect(() => {
    if (secretForm && field.current?.isFocused() && draft.get().text === '') focusForm(secretForm);
  }, [secretForm, draft]);

  const focusSoon = useComposerHandle(ref, {
    field,
    draft,
    dictating: isDictating,
    endDictation: end,
    clearNotice: dismiss,
    attach,
    askAbout,
  });

  const { plusRef, capsuleRef, photosRef, ...menus } = usePlusMenus({ files, say, onUploadsLocked });
  const computer = useComputerOption(threadId, temporary);
  const openPalette = () => {
    const edited = startMention(draft.get().text, draft.selection);
    draft.replace(edited.text, edited.caret);
    focusSoon();
  };

  const codeTarget = useCodeTarget(threadId);
  const targetId = codeTarget?.taskId;
  useEffect(() => {
    if (targetId) field.current?.focus();
  }, [targetId]);

  const { waiting, isSending, send, sendWhileReplying, takeBack } = useSending({
    ...chat,
    draft,
    text,
    files,
    codeTarget,
    say,
    onSend,
    sentWith,
    measure: () => measureDraft(field.current, draft.get().text, tiles.inOrder()),
    onFly: () => setFlown(true),
    onLeave: () => endUndo(field.current),
  });

  const { imageNames, nameImage, removeFile, deletesTag } = usePictureTags({ draft, files, images, tags, focusSoon });
  const takePaste = useLongPaste({ draft, addFiles, say, withdraw, locked: isLocked });

  const makeWayForSpeech = () => {
    tap();
    say(null);
    menus.close();
    field.current?.blur();
  };
  const dictate = () => {
    makeWayForSpeech();
    start();
  };
  const call = () => {
    makeWayForSpeech();
    requestVoice({ kind: 'call', threadId, projectId });
  };
  const takesCalls = useTakesCalls();
  const { button, pressSendKey } = useRoundButton({
    text,
    attachments,
    dictation: status,
    running,
    sending: isSending,
    forCode: codeTarget !== null,
    onSend: send,
    onSendWhileReplying: sendWhileReplying,
    onStop,
    onDone: dictation.finish,
    onCall: takesCalls && !temporary && !isLocked && hasWebRtc() ? call : undefined,
  });

  return (
    <ComposerRoom value={total}>
      <LayoutAnimationConfig skipEntering>
        <Capsule ref={capsuleRef}>
          <ComposerQuestion
            threadId={threadId}
            isShut={lock === 'shut'}
            leaving={leaving}
            unlisted={temporary}
            onTarget={(height) => report('question', height)}
          />
          <FieldFrame focusField={() => field.current?.focus()}>
            <PalettePanel palette={palette} />
          </FieldFrame>
          <LimitStripSlot
            onUpgrade={askForPlan}
            onTarget={(height) => report('strip', height)}
            covered={menus.isMenuOpen}
          />
          <ComposerNotice
            notice={notice}
            onDismiss={dismiss}
            onUpgrade={askForPlan}
            onTarget={(height) => report('notice', height)}
          />
          <ThreadCodeLines threadId={threadId} say={say} onTarget={(height) => report('code', height)} />
          <WaitingMessages
            waiting={waiting}
            onRemove={(id) => void takeBack(id)}
            onTarget={(height) => report('waiting', height)}
          />
          <AttachmentTray
            attachments={attachments}
            imageNames={imageNames}
            onMention={nameImage}
            onRemove={removeFile}
            onRetry={retry}
            onTileView={tiles.onTileView}
            flown={flown}
            onTarget={(height) => report('tray', height)}
          />
          <FieldFrame focusField={() => field.current?.focus()} style={styles.row}>
            <LeadingButton
              ref={plusRef}
              cancelling={isDictating}
              onCancel={dictation.cancel}
              onOpenMenu={menus.openMenu}
              hold={menus.hold}
            />
            <View style={styles.cell}>
              <FitHeight onTarget={(height) => report('field', height)}>
                <ComposerField
                  ref={field}
                  value={text}
                  tags={tags}
                  placeholder={codeTarget ? `Message ${codeTarget.label}` : temporary ? 'Ask without saving' : 'Ask Korvu'}
                  fieldFocus={fieldFocus}
                  onChangeText={(next, mayBePasted) => {
                    if (!deletesTag(next)) takePaste(next, mayBePasted);
                  }}
                  onSelectionChange={draft.select}
                  onFocus={() => {
                    // The key that pastes may have brought the focus.
                    pastedMedia.setAccepts(true);
                    focusHandlers.onFocus();
                  }}
                  onBlur={() => {
                    pastedMedia.setAccepts(false);
                    focusHandlers.onBlur();
                  }}
                  onSendKey={pressSendKey}
                  onListKey={palette.takeKey}
                  markedRow={palette.marked}
                  hidden={isDictating}
                />
              </FitHeight>
              {isDictating && <RecordingStrip levels={dictation.levels} settled={status === 'transcribing'} />}
            </View>
            <TrailingSlot
              recording={isDictating}
              live={status === 'recording'}
              startedAt={startedAt}
              onDictate={dictate}
            />
            <RoundButton {...button} />
          </FieldFrame>
        </Capsule>
        <PlusMenu
          open={menus.isMenuOpen}
          onClose={menus.close}
          plusRef={plusRef}
          capsuleRef={capsuleRef}
          attachments={files}
          onNotice={say}
          onOpenPalette={openPalette}
          onOpenLibrary={() => {
            field.current?.blur();
            openLibraryPicker();
          }}
          onRefocus={() => field.current?.focus()}
          choice={choice}
          uploadsLocked={uploadsLocked}
          onUploadsLocked={offerUploads}
          computer={computer}
        />
        {CAN_SHOW_PHOTOS && (
          <QuickPhotos
            ref={photosRef}
            open={menus.arePhotosOpen}
            onClose={menus.close}
            plusRef={plusRef}
            capsuleRef={capsuleRef}
            attachments={files}
            onNotice={say}
            onAllPhotos={menus.pickPhotos}
          />
        )}
      </LayoutAnimationConfig>
    </ComposerRoom>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', padding: INSET },
  cell: { flex: 1 },
});
