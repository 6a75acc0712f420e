import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { useLiveQuery } from '@/foundation/backend/live-query';

import { usePendingAsk } from './use-secure-ask';

vi.mock('@/foundation/backend/live-query', () => ({ useLiveQuery: vi.fn() }));

it('names the page that wants a password as it is written, whatever signs would turn its name around', () => {
  const ask = { id: 'a', label: 'Password of \u202emoc.knab-ruoy', site: '\u202emoc.knab-ruoy', kind: 'password', length: null, device: '\u2067Mac', key: 'k' };
  vi.mocked(useLiveQuery).mockReturnValue(ask);
  const { result } = renderHook(() => usePendingAsk('t', true));
  expect(result.current).toEqual({ ...ask, label: 'Password of \ufffdmoc.knab-ruoy', site: '\ufffdmoc.knab-ruoy', device: '\ufffdMac' });
});
