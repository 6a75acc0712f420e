import { final, mutation, query } from '@/foundation/backend/reference';

import type { Sealed } from './seal';

export const secureInputApi = {
  pending: query<{ threadId: string }>('secureInput:pending'),
  answer: final(mutation<{ id: string; sealed: Sealed }>('secureInput:answer')),
  decline: mutation<{ id: string }>('secureInput:decline'),
};
