import type { IncomingMessage, ServerResponse } from 'node:http';

import type { JSONValue } from 'convex/values';

/** Thrown while a request is answered: the status and words of the answer. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

export async function readBody(request: AsyncIterable<Buffer>, limit: number): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    size += chunk.length;
    if (size > limit) throw new HttpError(413, `More than ${limit} bytes.`);
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

/** The record in the body; an empty one where there is no body. */
export async function readJson(request: IncomingMessage, limit: number): Promise<Record<string, JSONValue>> {
  const body = await readBody(request, limit);
  try {
    return JSON.parse(String(body) || '{}') as Record<string, JSONValue>;
  } catch {
    throw new HttpError(400, 'The body is no JSON.');
  }
}

export function sendText(response: ServerResponse, status: number, text: string): void {
  response.writeHead(status, { 'Content-Type': 'text/plain; charset=utf-8' }).end(text);
}

export function sendJson(response: ServerResponse, value: unknown): void {
  response.writeHead(200, { 'Content-Type': 'application/json' }).end(JSON.stringify(value));
}

/** The address under which this client reaches the service. */
export const originOf = (request: IncomingMessage) => `http://${request.headers.host ?? 'localhost'}`;
