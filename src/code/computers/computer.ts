import { compact, flag, number, record, text } from '@/foundation/readers';
import { each, marked, oneOf } from '@/message/readers/tolerant';

/** A computer that is linked to the person's account. Times are in milliseconds. */
export interface Computer {
  id: string;
  name: string;
  platform: 'windows' | 'macos' | 'linux';
  linkedAt: number;
  online: boolean;
  /** When it was last connected, for one that isn't now. */
  seenAt?: number;
  /** None while it is offline. */
  plans: readonly ComputerPlan[];
  /** It runs in the cloud. */
  cloud?: true;
  /** The person lets replies reach Dovra Code on it. */
  dovraEnabled?: boolean;
  /** Its desktop app is recent enough for that. */
  dovraAvailable?: boolean;
  dovraRunning?: boolean;
}

/** A plan at a provider of models that the computer's own tool is signed in to. */
export interface ComputerPlan {
  provider: string;
  state: 'ready' | 'signed-out';
  plan?: string;
  /** How many models it gives. */
  models: number;
  /** It works for agents only. */
  agentOnly: boolean;
}

const platformOf = oneOf('windows', 'macos', 'linux');
const stateOf = oneOf('ready', 'signed-out');

/** What the phone also keeps between runs. */
function readComputer(fields: Readonly<Record<string, unknown>>): Computer | undefined {
  const { id, name } = fields;
  const platform = platformOf(fields.platform);
  if (typeof id !== 'string' || typeof name !== 'string' || !platform) return undefined;
  const online = fields.online === true;
  return compact({
    id,
    name,
    platform,
    linkedAt: number(fields.linkedAt) ?? 0,
    online,
    seenAt: online ? undefined : number(fields.seenAt),
    plans: [],
    cloud: marked(fields.cloud),
  });
}

function toPlan(raw: unknown): ComputerPlan | undefined {
  const fields = record(raw) ?? {};
  const state = stateOf(fields.state);
  if (typeof fields.id !== 'string' || !state) return undefined;
  const models = Array.isArray(fields.models) ? fields.models.length : 0;
  return compact({ provider: fields.id, state, plan: text(fields.plan), models, agentOnly: fields.agentOnly === true });
}

function toComputer(raw: unknown): Computer | undefined {
  const fields = record(raw) ?? {};
  const computer = readComputer(fields);
  if (!computer) return undefined;
  return compact({
    ...computer,
    plans: (computer.online && each(fields.providers, toPlan)) || [],
    dovraEnabled: flag(fields.dovraEnabled),
    dovraAvailable: flag(fields.dovraAvailable),
    dovraRunning: flag(fields.dovraRunning),
  });
}

/** The computers of a backend's answer. Those that can't be read are left out. */
export const toComputers = (answer: unknown): readonly Computer[] => each(record(answer)?.devices, toComputer) ?? [];

/** The computers that the phone has kept, or nothing when any of them can't be read. */
export function checkComputers(kept: unknown): readonly Computer[] | undefined {
  if (!Array.isArray(kept)) return undefined;
  const computers = kept.flatMap((entry) => {
    const fields = record(entry);
    return (typeof fields?.online === 'boolean' && readComputer(fields)) || [];
  });
  return computers.length === kept.length ? computers : undefined;
}

/** Gives the list before as long as nothing in it has changed, so that what shows it has nothing to do. */
export function createComputerKeeper() {
  let last: readonly Computer[] = [];
  let written = '[]';
  return (computers: readonly Computer[]) => {
    const now = JSON.stringify(computers);
    if (now !== written) [last, written] = [computers, now];
    return last;
  };
}

/** Without the one in the cloud. */
export const linkedOnly = (computers: readonly Computer[]) =>
  computers.some(({ cloud }) => cloud) ? computers.filter(({ cloud }) => !cloud) : computers;
