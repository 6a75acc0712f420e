import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet } from 'react-native';

import { afterInFront } from '@/foundation/foreground-timer';
import { useLostReload } from '@/foundation/lost-reload';
import { recordIn } from '@/foundation/readers';
import { WebView, type WebViewHandle } from '@/platform/web-view';

import type { Look } from '../page-style';
import { useEditorAddress } from './editor-address';
import { EDITOR, type FromEditor, type ToEditor } from './editor-protocol';
import type { TypedLink } from './prompt-link';

const READY_MS = 10_000;
/** So many texts may be on their way to the page. */
const MOST_ON_WAY = 5;

export interface EditorHandle {
  setLink: (link: TypedLink) => void;
  unsetLink: () => void;
  blur: () => void;
}

/** Does nothing while there is no page. */
export function askEditor<Command extends keyof EditorHandle>(
  page: EditorHandle | null,
  command: Command,
  ...args: Parameters<EditorHandle[Command]>
): void {
  (page?.[command] as ((...args: unknown[]) => void) | undefined)?.(...args);
}

interface Props {
  content: string;
  /** The latest words, for a page that starts, or starts again. */
  getLatest: () => string;
  look: Look;
  /** To be kept clear under the text. */
  room: number;
  onReady: () => void;
  onFailed: () => void;
  /** `taken` is what the page has taken of `content` since it last said so. */
  onChange: (text: string, taken?: string) => void;
  onFocus: (isEditing: boolean) => void;
  onLink: (present: string | null) => void;
  onRefused: (message: string) => void;
  ref?: Ref<EditorHandle>;
}

/** The editor: a web page that is shipped with the app. */
export function EditorFrame(props: Props) {
  const { content, getLatest, look, room, ref } = props;
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });

  const view = useRef<WebViewHandle>(null);
  const isStarted = useRef(false);
  /** How many of the page's changes the app knows. */
  const seen = useRef(0);
  /** By their ids, the texts that the page may take. */
  const contents = useRef(new Map<number, string>());
  const lastId = useRef(0);
  const deadline = useRef<() => void>(undefined);

  const [wire] = useState(() => {
    const tell = (message: ToEditor) => {
      if (isStarted.current) view.current?.call(EDITOR, message);
    };
    const tellContent = (content: string) => {
      lastId.current += 1;
      contents.current.set(lastId.current, content);
      contents.current.delete(lastId.current - MOST_ON_WAY);
      tell({ tell: 'content', content, seen: seen.current, id: lastId.current });
    };
    const hear = (data: string) => {
      const { call, value, change, taken = 0 } = (recordIn(data) ?? {}) as Partial<FromEditor>;
      const handlers = latest.current;
      switch (call) {
        case 'onStart':
          isStarted.current = true;
          seen.current = 0;
          tell({ tell: 'look', look: handlers.look, room: handlers.room });
          return tellContent(handlers.getLatest());
        case 'onReady':
          deadline.current?.();
          return handlers.onReady();
        case 'onFailed':
          return handlers.onFailed();
        case 'onChange': {
          seen.current = change ?? seen.current;
          const content = contents.current.get(taken);
          // None that is still on its way will be taken over these words.
          contents.current.clear();
          if (typeof value !== 'string') return undefined;
          handlers.onChange(value, content);
          // The same text may be the outcome once more, and the page has left it aside over these words.
          return handlers.content !== value && handlers.content === handlers.getLatest() ? tellContent(handlers.content) : undefined;
        }
        case 'onFocus':
          return handlers.onFocus(value === true);
        case 'onLink':
          return handlers.onLink(typeof value === 'string' ? value : null);
        case 'onRefused':
          return typeof value === 'string' ? handlers.onRefused(value) : undefined;
      }
    };
    return { tell, tellContent, hear };
  });

  useEffect(() => wire.tell({ tell: 'look', look, room }), [look, room, wire]);
  useEffect(() => {
    // A letter may have come in since this was rendered.
    if (content === getLatest()) wire.tellContent(content);
  }, [content, getLatest, wire]);
  useImperativeHandle(
    ref,
    () => ({
      setLink: (link) => wire.tell({ tell: 'setLink', link }),
      unsetLink: () => wire.tell({ tell: 'unsetLink' }),
      blur: () => wire.tell({ tell: 'blur' }),
    }),
    [wire],
  );

  const [load, setLoad] = useState(0);
  const { lost } = useLostReload(
    () => {
      isStarted.current = false;
      setLoad((count) => count + 1);
    },
    () => props.onFailed(),
  );
  const address = useEditorAddress(() => latest.current.onFailed());
  useEffect(() => {
    // A browser fetches the page first, which may take long on a slow line.
    if (!address) return;
    const stop = afterInFront(READY_MS, () => latest.current.onFailed());
    deadline.current = stop;
    return stop;
  }, [address, load]);
  if (!address) return null;
  return <WebView key={load} ref={view} name="Document" uri={address} onMessage={wire.hear} onLost={lost} mayTakeFocus scrolls style={styles.page} />;
}

const styles = StyleSheet.create({ page: { flex: 1 } });
