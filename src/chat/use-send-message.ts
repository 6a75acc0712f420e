import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect, useState } from 'react';

import { sendMessage, type SendRequest } from './message-send';
import { createSignInWait } from './sign-in-wait';

/** Gives what sends a message. A send made while the session is still being checked waits for it. */
export function useSendMessage() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const [signIn] = useState(createSignInWait);
  useEffect(() => signIn.note(isAuthenticated), [signIn, isAuthenticated]);
  useEffect(() => signIn.end, [signIn]);
  return (request: SendRequest) => sendMessage(client, signIn.wait, request);
}
