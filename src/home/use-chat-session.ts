import { useAuth } from '@clerk/expo';
import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect, useState } from 'react';

import { api } from '@/foundation/backend/api';
import { takeUpWords } from '@/app-state/begun-words';
import { followTyping } from '@/app-state/save-as-typed';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { useStore } from '@/foundation/store';
import { useAppActive } from '@/foundation/visibility';
import { takeUpWishes } from '@/foundation/backend/wishes';
import { settleLeftBehind, takeUpLeftBehind } from '@/thread-data/left-behind';
import { useJudgeLocks } from '@/thread-data/use-judge-locks';
import { useSendMessage } from '@/thread-data/use-send-message';

import { createChatSession } from './chat-session';
import { handBack } from './hand-back';
import './saved-texts';
import './wishes';

/** An app that was just opened needs a moment to connect. Without a connection, what waits from before shows after it. */
const CONNECTS_MS = 2000;

/** Once in a run of the app, the temporary chats that were left behind are cleared. */
let hasCleared = false;
forgetOnSignOut('cleared temporary chats', () => void (hasCleared = false));

/** The home screen's session, which lives as long as the screen. Components follow its stores. */
export function useChatSession() {
  const client = useConvex();
  const sendMessage = useSendMessage();
  const [session] = useState(() => createChatSession(client, sendMessage));

  const { isAuthenticated } = useConvexAuth();
  const { temporary } = useStore(session.chat);
  useEffect(() => {
    if (!isAuthenticated || temporary || hasCleared) return;
    hasCleared = true;
    client
      .mutation(api.threads.purgeIncognito, {})
      .catch((error: unknown) => console.warn("Couldn't clear out old temporary chats.", error));
  }, [client, isAuthenticated, temporary]);

  const { userId } = useAuth();
  useEffect(() => {
    if (!isAuthenticated || !userId) return;
    takeUpWishes(client);
    return followTyping(client);
  }, [client, isAuthenticated, userId]);
  useJudgeLocks();
  const isActive = useAppActive();
  useEffect(() => {
    if (isActive && userId) takeUpWords(userId);
  }, [isActive, userId]);
  useEffect(() => {
    if (!isActive || !userId) return;
    if (!isAuthenticated) {
      const timer = setTimeout(() => takeUpLeftBehind(userId), CONNECTS_MS);
      return () => clearTimeout(timer);
    }
    return settleLeftBehind(client, userId, handBack);
  }, [client, isActive, isAuthenticated, userId]);

  return session;
}
