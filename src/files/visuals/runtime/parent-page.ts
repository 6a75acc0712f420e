/** Nobody else is listened to. Whoever runs this in a frame without an origin of its own opens the check. */
const home = new URL(document.baseURI).origin;

export interface Message {
  type?: unknown;
  tokens?: Record<string, unknown>;
  dark?: unknown;
  ground?: unknown;
  fill?: unknown;
  code?: unknown;
  requestId?: unknown;
  result?: unknown;
}

export const tell = (message: { type: string; [more: string]: unknown }) => parent.postMessage(message, home);

export function hear(handlers: Record<string, (message: Message) => void>) {
  const byType = new Map(Object.entries(handlers));
  addEventListener('message', ({ source, origin, data }: MessageEvent<Message | null>) => {
    if (source === parent && origin === home && typeof data?.type === 'string') byType.get(data.type)?.(data);
  });
}
