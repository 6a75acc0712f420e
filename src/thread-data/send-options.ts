import { deploymentLinksComputers } from '@/foundation/backend/deployment-features';
import type { ChosenModel } from '@/foundation/backend/message-parts';

/** Options that an older backend may not know yet. */
const REFUSABLE = ['python', 'progress', 'computer'] as const;

/** What this backend refused in this run of the app. */
const refused = new Set<string>();

export type SendOptions = ReturnType<typeof sendOptions>;

/** How a message is to be answered: by which model, and with which tools. */
function sendOptions(chosen: ChosenModel) {
  const tools = {
    imageSearch: true,
    ui: true,
    media: true,
    python: true,
    progress: true,
    ...(deploymentLinksComputers() && { computer: true }),
  };
  const known = Object.entries(tools).filter(([name]) => !refused.has(name));
  return { ...chosen, ...(Object.fromEntries(known) as Partial<typeof tools>) };
}

/** Makes a call with the options, again without each one that the backend doesn't know. It does nothing when it refuses. */
export async function withSendOptions<T>(chosen: ChosenModel, call: (options: SendOptions) => Promise<T>): Promise<T> {
  for (;;) {
    const options = sendOptions(chosen);
    try {
      return await call(options);
    } catch (error) {
      const unknown = REFUSABLE.find((name) => options[name] && refusesField(error, name));
      if (!unknown) throw error;
      refused.add(unknown);
    }
  }
}

/** Whether a call failed because the backend knows no such argument. */
export function refusesField(error: unknown, name: string): boolean {
  const words = error instanceof Error ? error.message : String(error);
  return new RegExp(`extra field \`?${name}\\b`, 'i').test(words);
}
