import { useConvex } from 'convex/react';
import { useRef, useState } from 'react';

import { onePress } from '@/app-state/one-press';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { beginningOf } from '@/foundation/beginning-of';
import { detent, fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { NEW, useBegunText } from '@/kit/rows/begun-text';
import type { FieldHandle } from '@/kit/text-field';
import { SIGN_IN_NOT_STARTED, startSignIn, usePendingSignIn, useSignInWatch } from '@/store/browser-sign-in';
import { alertFailure, failureMessage } from '@/store/failure-words';
import { serverSignInUrl } from '@/store/install';
import { serverKey } from '@/store/installed-items';
import { ownApi } from '@/store/own-api';

import { resultOf, resultOfFailure, type TestResult } from './connection-test';
import { headerInputs, headerProblem, type HeaderDraft } from './header-drafts';
import { MAX_SERVER_NAME, nameTaken, sameName } from './limits';
import { serverUrlError } from './server-url';
import { useHeaderDrafts } from './use-header-drafts';
import type { AuthMode, OwnServer } from './use-own-items';

function nameProblemOf(name: string, server: OwnServer | null, servers: readonly OwnServer[]): string | null {
  if (!name) return 'Enter a name.';
  if (server && sameName(name, server.name)) return null;
  return nameTaken(servers, name, server?.id) ? `You already have a server called ${name}.` : null;
}

export type ServerFormState = Omit<ReturnType<typeof useServerForm>, 'nameRef' | 'urlRef'>;

/** What the page of a server holds, and does. */
export function useServerForm(server: OwnServer | null, servers: readonly OwnServer[], route: string) {
  const client = useConvex();
  const seePlans = useOpenPlans();
  const { onTop, leave } = useLeavePage(route);
  const about = server?.id ?? NEW;
  const name = useBegunText(`server ${about} name`, server?.name);
  // Some servers take their key within the address.
  const url = useBegunText(`server ${about} url`, server?.url, { passing: true });
  const nameRef = useRef<FieldHandle>(null);
  const urlRef = useRef<FieldHandle>(null);
  const [authMode, setAuthMode] = useState<AuthMode>(server?.authMode ?? 'headers');
  const [tried, setTried] = useState(false);
  const [urlVisited, setUrlVisited] = useState(server !== null);
  const [result, setResult] = useState<TestResult | null>(null);
  /** Counts the edits that a running test knows nothing of. */
  const generation = useRef(0);
  const { doing: busy = null, run } = useTask<'save' | 'test' | 'disconnect'>();
  const edited = () => {
    generation.current += 1;
    setResult(null);
  };
  const { headers, headersSaved, ...headerActions } = useHeaderDrafts(about, server?.headers, edited);

  const trimmedName = name.value.trim();
  const trimmedUrl = url.value.trim();
  const signsIn = authMode === 'oauth';
  // A server that was just added has the name itself, while its page still leaves.
  const isJustSaved = busy === 'save' || !onTop;
  const nameProblem = isJustSaved ? null : nameProblemOf(trimmedName, server, servers);
  const urlProblem = trimmedUrl ? serverUrlError(trimmedUrl) : "Enter the server's URL.";
  const problemOf = (draft: HeaderDraft) => (signsIn ? null : headerProblem(draft));

  const key = server?.authMode === 'oauth' ? serverKey(server.id) : null;
  const pending = usePendingSignIn();
  useSignInWatch(key, server !== null && server.oauthConnected && !server.needsReauth);

  const inputs = () => (signsIn ? [] : headerInputs(headers));
  const tryConnection = (id: string | undefined) =>
    client
      .action(ownApi.testConnection, { ...(id !== undefined && { id }), url: trimmedUrl, headers: inputs() })
      .then(resultOf, resultOfFailure);

  const signInTo = (id: string, onFailure: (error: unknown) => void) =>
    startSignIn(serverKey(id), () => serverSignInUrl(client, { id, hosted: false }), onFailure);

  const saveNow = async () => {
    const fields = { name: beginningOf(trimmedName, MAX_SERVER_NAME), url: trimmedUrl, headers: inputs() };
    let newId: string | undefined;
    const sent = [name, url].map((text) => [text, text.value] as const);
    try {
      if (server) await client.mutation(ownApi.updateServer, { id: server.id, ...fields });
      else newId = await client.mutation(ownApi.addServer, { ...fields, authMode });
      for (const [text, value] of sent) text.saved(value);
      headersSaved();
    } catch (error) {
      alertFailure(server ? "Couldn't save the server" : "Couldn't add the server", error, TRY_AGAIN, seePlans);
      return;
    }
    if (server?.needsReauth && !signsIn) {
      const asked = generation.current;
      const outcome = await tryConnection(server.id);
      if (outcome.status === 'failed') {
        if (generation.current === asked) setResult({ ...outcome, saved: true });
        fail();
        return;
      }
    }
    succeed();
    const hasLeft = leave();
    // Whoever has gone on before it was added signs in from its own page.
    if (newId === undefined || !signsIn || !hasLeft) return;
    signInTo(newId, (error) =>
      tellFailure(
        `Couldn't sign in to ${fields.name}`,
        `The server was added. ${failureMessage(error, SIGN_IN_NOT_STARTED)}`,
      ),
    );
  };

  return {
    name,
    url,
    nameRef,
    urlRef,
    authMode,
    signsIn,
    headers,
    ...headerActions,
    busy,
    result,
    signingIn: key !== null && pending === key,
    urlReady: urlProblem === null,
    urlMoved: server !== null && trimmedUrl !== server.url,
    nameError: tried || trimmedName ? nameProblem : null,
    urlError: tried || (urlVisited && trimmedUrl) ? urlProblem : null,
    headerError: (id: string) => {
      const draft = tried ? headers.find((header) => header.id === id) : undefined;
      return draft ? problemOf(draft) : null;
    },
    urlChanged: edited,
    urlLeft: () => setUrlVisited(true),
    focusUrl: () => void urlRef.current?.focus(),
    chooseAuthMode: (mode: AuthMode) => {
      if (mode === authMode) return;
      detent();
      edited();
      setAuthMode(mode);
    },
    /** Tries what stands on the page, saved or not. */
    test: () => {
      if (urlProblem) return;
      void run(async () => {
        setResult(null);
        const asked = generation.current;
        const outcome = await tryConnection(server?.id);
        if (generation.current === asked) setResult(outcome);
        if (outcome.status === 'connected') succeed();
        else fail();
      }, 'test');
    },
    save: () => {
      if (busy) return;
      setTried(true);
      if (nameProblem || urlProblem || headers.some(problemOf)) {
        fail();
        const field = nameProblem ? nameRef : urlProblem ? urlRef : null;
        void field?.current?.focus();
        return;
      }
      void run(saveNow, 'save');
    },
    disconnect: () => {
      if (!server) return;
      void run(async () => {
        try {
          await onePress({ name: `disconnect ${server.id}` }, () =>
            client.mutation(ownApi.disconnectServer, { id: server.id }),
          );
          setResult(null);
        } catch (error) {
          tellFailure(`Couldn't disconnect ${server.name}`, failureMessage(error, TRY_AGAIN));
        }
      }, 'disconnect');
    },
    signIn: () => {
      if (!server) return;
      signInTo(server.id, (error) =>
        tellFailure(`Couldn't sign in to ${server.name}`, failureMessage(error, SIGN_IN_NOT_STARTED)),
      );
    },
    leave,
  };
}
