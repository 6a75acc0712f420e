/*
 * Runs both hooks against a test backend whose `dismissNotice` always refuses. The notice must
 * vanish before the backend has answered and come back after the refusal, whose words the caller
 * gets.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { ConvexError, v } from 'convex/values';
import { expect, it } from 'vitest';

import { functionsOf, mutation, query } from '../../../service/backend/functions';
import { startTestBackend } from '../../../service/backend/testing';
import { withBackend } from '../../../tests/backend-provider';
import { useCodeNotices, useDismissCodeNotice } from './code-notices';

it('puts a notice away at once, and shows it again when the backend refuses', async () => {
  const service = await startTestBackend(
    functionsOf({
      codeTasks: {
        notices: query({ threadId: v.string() }, () => [{ id: '1', state: 'failed', title: 'Fix tests', project: 'api' }]),
        dismissNotice: mutation({ taskId: v.string() }, () => {
          // The text given to a `ConvexError` travels to the client as its data, and the test
          // expects it back unchanged.
          throw new ConvexError('The session still needs you.');
        }),
      },
    }),
  );
  const { result, unmount } = renderHook(
    () => ({ notices: useCodeNotices('t').map(({ id }) => id), dismiss: useDismissCodeNotice('t') }),
    { wrapper: withBackend(service.reactClient()) },
  );
  await waitFor(() => expect(result.current.notices).toEqual(['1']));
  let refusal: Promise<string | null>;
  // The promise is kept, not awaited, so that the next line sees the list while the mutation is
  // still under way.
  act(() => void (refusal = result.current.dismiss('1')));
  expect(result.current.notices).toEqual([]);
  expect(await refusal!).toBe('The session still needs you.');
  await waitFor(() => expect(result.current.notices).toEqual(['1']));
  unmount();
  await service.close();
});
