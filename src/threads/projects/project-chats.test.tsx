import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { writeWords } from '@/app-state/begun-words';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { useProjectChats } from './project-chats';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }), getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('expo-router', () => ({ useRouter: () => ({}) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => void (service = await startTestBackend(functions)));
afterEach(async () => {
  cleanup();
  forgetUser();
  await service.close();
});

it('lists a chat of the project whose first message has come back', async () => {
  noteDataOwner('ana');
  writeWords({ at: 'message new:1' }, { text: 'When to sow beans', more: { projectId: 'garden' } });
  writeWords({ at: 'message new:2' }, { text: 'Elsewhere', more: { projectId: 'shed' } });
  const { result } = renderHook(() => useProjectChats('garden'), { wrapper: withBackend(service.reactClient('ana')) });
  await waitFor(() => expect(result.current).toMatchObject([{ title: 'When to sow beans', waits: 'back' }]));
});
