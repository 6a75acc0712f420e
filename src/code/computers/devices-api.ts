import type { Refusal } from '@/foundation/backend/outcome';
import { asRead, final, mutation, plainOnly, query, replacing } from '@/foundation/backend/reference';
import type { SentTurn } from '@/thread-data/chat-book';

import type { Computer } from './computer';

type OfDevice = { deviceId: string };
type OfThread = { threadId: string };
type OfMessage = OfThread & { messageId: string };

/** What the backend says to the code that a computer shows while it waits to be linked. */
type LinkAnswer = { ok: true; code: string; name: string; platform: Computer['platform'] } | Refusal;

/** The backend functions of the person's computers. */
export const devicesApi = {
  devices: {
    list: query('devices:list'),
    /** Lets replies work with Dovra Code there. */
    setDovraEnabled: final(mutation<OfDevice & { enabled: boolean }>('devices:setDovraEnabled')),
    findLink: mutation<{ code: string }, LinkAnswer>('devices:findLink'),
    approveLink: final(mutation<{ code: string }, { ok: true; name: string } | Refusal>('devices:approveLink')),
    denyLink: mutation<{ code: string }>('devices:denyLink'),
    rename: replacing(mutation<OfDevice & { name: string }>('devices:rename')),
    unlink: final(mutation<OfDevice>('devices:unlink')),
  },
  /** The computer that a thread uses. */
  computer: {
    forThread: query<OfThread>('computer:forThread'),
    start: mutation<OfThread & OfDevice>('computer:start'),
    stop: mutation<OfThread>('computer:stop'),
    /** Answers a reply's request, which starts the next turn. */
    allow: plainOnly(asRead(mutation<OfMessage & OfDevice, Omit<SentTurn, 'threadId'>>('computer:allow'))),
    deny: mutation<OfMessage>('computer:deny'),
  },
  /** Plans of other providers that a computer is signed in to. */
  deviceSubscriptions: {
    use: mutation<OfDevice & { provider: string }>('deviceSubscriptions:use'),
    stopUsing: mutation<{ provider: string }>('deviceSubscriptions:stopUsing'),
  },
  desktopBuilds: {
    list: query('desktopBuilds:list'),
  },
};
