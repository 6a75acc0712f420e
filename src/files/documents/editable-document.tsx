import { useEffect, useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { NativeSheet } from '@/controls/sheet/native-sheet';
import { useTextPrompt } from '@/controls/text-prompt';
import { tellFailure } from '@/foundation/tell-failure';

import { DocumentPage, type Phase } from './document-page';
import { prepareEditor } from './editor-address';
import { askEditor, type EditorHandle } from './editor-frame';
import { promptLink } from './prompt-link';
import { ReadPage } from './read-page';
import { pageIdOf, type DocumentProps } from './reading';
import { SaveNoticeDock } from './save-notice';
import { useDocumentActions } from './use-document-actions';
import { useDocumentEditing } from './use-document-editing';
import { useEditorLook } from './use-editor-look';

/** Under the last line, beside the phone's own edge. */
const ROOM = 40;
const FRESH = { phase: 'loading' as Phase, isEditing: false };

interface Props extends DocumentProps {
  threadId: string | null;
  landed: boolean;
}

/** A Markdown document in its editor, or one of its earlier versions to be read. */
export function EditableDocument({ document, title, detail, menu, reading, onWrite, onClose, threadId, landed }: Props) {
  const { content, getLatest, onChange, saveError } = useDocumentEditing(document, threadId);
  const look = useEditorLook();
  const { bottom } = useSafeAreaInsets();
  const editor = useRef<EditorHandle>(null);
  const prompt = useTextPrompt();
  useEffect(() => void prepareEditor(), []);

  const [{ phase, isEditing }, setPage] = useState(FRESH);
  // The way back to the latest version leads to a page that loads anew.
  if (reading && (phase !== 'loading' || isEditing)) setPage(FRESH);
  // A page that the system has ended is ready once more, without the cursor, or lost for good.
  const report = (next: Phase) => setPage((page) => (page.phase === 'failed' ? page : { phase: next, isEditing: false }));

  const notice = reading || phase === 'failed' ? null : saveError;
  const [noticeHeight, setNoticeHeight] = useState(0);

  const actions = useDocumentActions({
    title,
    getText: () => reading?.content ?? getLatest(),
    editing: isEditing,
    onDone() {
      askEditor(editor.current, 'blur');
      Keyboard.dismiss();
    },
  });

  return (
    <NativeSheet
      title={title}
      detail={detail}
      menu={menu}
      actions={actions}
      onClose={onClose}
      overlay={
        <>
          <SaveNoticeDock error={notice} onHeight={setNoticeHeight} />
          {prompt.element}
        </>
      }
    >
      {reading ? (
        <ReadPage id={pageIdOf(document.id, reading)} content={reading.content} format="markdown" foot={reading.foot} />
      ) : (
        // The line that one types stays above the notice.
        <View style={[styles.page, notice !== null && { marginBottom: noticeHeight }]}>
          <DocumentPage
            ref={editor}
            phase={phase}
            landed={landed}
            content={phase === 'failed' ? getLatest() : content}
            getLatest={getLatest}
            look={look}
            room={bottom + ROOM}
            onReady={() => report('ready')}
            onFailed={() => report('failed')}
            onChange={(text, taken) => {
              onWrite();
              onChange(text, taken);
            }}
            onFocus={(isFocused) => setPage((page) => ({ ...page, isEditing: isFocused }))}
            onLink={(present) =>
              promptLink({
                ask: prompt.ask,
                present,
                onApply: (link) => askEditor(editor.current, 'setLink', link),
                onRemove: () => askEditor(editor.current, 'unsetLink'),
              })
            }
            onRefused={(message) => tellFailure(message)}
          />
        </View>
      )}
    </NativeSheet>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
