import { useEffect } from 'react';
import { useDerivedValue } from 'react-native-reanimated';

import { ChatThread } from '@/chat/thread/thread-view';
import { useStore } from '@/foundation/store';
import { useHasPendingSends } from '@/thread-data/chat-book';

import type { OpenChat } from './chat-session';
import { useFrameProbe } from './drawer/frame-probe';
import { OUTGOING_KEPT_MS } from './fresh-chat-motion';
import { HomeLayer } from './home-layer';
import { ThreadLayer } from './layers/thread-layer';
import { ProjectLayer } from './project-layer';
import type { Shell } from './shell';
import { useChatRoom } from './shell-room';

/**
 * What stands on the chat page. The keys let a thread stay as it is drawn while the layers around it change: when its
 * first message gives it an id, and when it gives way to a new chat.
 */
export function ChatPages({ shell }: { shell: Shell }) {
  const chat = useStore(shell.session.chat);
  const outgoing = useOutgoing(shell, chat);
  const isSending = useHasPendingSends(chat.key);
  const hasThread = chat.threadId !== null;
  // The words of a first message show over the page that they were written on, as it fades.
  const isHomeLeaving = !hasThread && isSending;
  const { leave, arrive } = shell.freshChat;
  useFrameProbe('new chat', useDerivedValue(() => leave.get() + 1 - arrive.get()));
  const thread = <ChatLayer key={chat.key} shell={shell} chat={chat} isLeaving={outgoing?.key === chat.key} />;

  return (
    <>
      {!hasThread && outgoing && <ChatLayer key={outgoing.key} shell={shell} chat={outgoing} isLeaving />}
      {!hasThread && chat.projectId !== null && (
        <ProjectLayer key={`project ${chat.key}`} shell={shell} projectId={chat.projectId} isLeaving={isHomeLeaving} />
      )}
      {hasThread && thread}
      <HomeLayer key="home" shell={shell} isLeaving={isHomeLeaving} />
      {!hasThread && thread}
    </>
  );
}

/** The thread that gives way to a new chat, until it has faded. */
function useOutgoing({ outgoing }: Shell, { key }: OpenChat): OpenChat | null {
  const leaving = useStore(outgoing);
  useEffect(() => {
    if (!leaving || leaving.key === key) return;
    const drop = setTimeout(() => outgoing.set(null), OUTGOING_KEPT_MS);
    return () => clearTimeout(drop);
  }, [outgoing, leaving, key]);
  return leaving;
}

function ChatLayer({ shell, chat, isLeaving }: { shell: Shell; chat: OpenChat; isLeaving: boolean }) {
  const room = useChatRoom(shell);
  return (
    <ThreadLayer
      pull={shell.drawer.pull}
      open={chat.threadId !== null}
      leave={isLeaving ? shell.freshChat.leave : undefined}
    >
      <ChatThread
        {...room}
        page={shell.page}
        heading={shell.heading}
        chatKey={chat.key}
        threadId={chat.threadId}
        onStartNew={shell.startNewChat}
      />
    </ThreadLayer>
  );
}
