import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import { useState } from 'react';

import type { PhaseOf } from '@/message/phases';

import { isOpenRequest } from '../step-words/open-request';
import { OpenRequest } from './open-request';
import { RequestCard, RequestStatus } from './request-card';
import { useComputerRequests } from './requests-context';

const ALLOWED = { sf: 'checkmark.circle.fill', fallback: IconCircleCheckFilled } as const;
const DENIED = { sf: 'xmark.circle.fill', fallback: IconCircleXFilled } as const;

interface ComputerRequestProps {
  phase: PhaseOf<'computer'>;
  messageId: string;
}

/** A reply's request to use one of the person's computers. Only the latest of a thread can be answered. */
export function ComputerRequest({ phase, messageId }: ComputerRequestProps) {
  const requests = useComputerRequests();
  // A denial settles the card before the backend has taken it. When it fails, the request opens again and says so.
  const [failure, setFailure] = useState<string | null>(null);
  if (!requests || requests.openIn !== messageId || !isOpenRequest(phase)) return <SettledRequest phase={phase} />;
  const { chatKey, threadId } = requests;
  return <OpenRequest {...{ phase, messageId, chatKey, threadId, failure }} onFailure={setFailure} />;
}

function SettledRequest({ phase: { device = 'your computer', reason, decision } }: { phase: PhaseOf<'computer'> }) {
  const foot =
    decision === 'allowed' ? (
      <RequestStatus glyph={ALLOWED}>{`Allowed on ${device}`}</RequestStatus>
    ) : decision === 'denied' ? (
      <RequestStatus glyph={DENIED}>Not allowed</RequestStatus>
    ) : (
      <RequestStatus>Not answered</RequestStatus>
    );
  return <RequestCard name={device} reason={reason} foot={foot} />;
}
