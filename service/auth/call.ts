import type { IncomingMessage } from 'node:http';

import { originOf, readBody } from '../web/http';
import { clientByToken, type Client } from './clients';
import { Refusal } from './refusal';
import { clientJson } from './wire/client';

/** Where the sign-in service lies on its host, and its calls within it. */
export const MOUNT = '/auth';
export const API = `${MOUNT}/v1`;

const CLIENT_COOKIE = '__client';
const BODY_LIMIT = 12 * 1024 * 1024;

/** One call of the sign-in kit. */
export type Call = {
  method: string;
  path: string;
  /** The named parts of the path. */
  params: Record<string, string>;
  form: URLSearchParams;
  /** Who calls; null until a sign-in or a new account is begun. */
  client: Client | null;
  /** The session that the call is about where its path names none. */
  sessionId: string | null;
  /** Whether it comes from an installed app, which keeps its token itself and has no cookies. */
  isNative: boolean;
  /** The address under which this client reaches the sign-in service. */
  base: string;
  userAgent: string;
};

export async function readCall(request: IncomingMessage, url: URL): Promise<Call> {
  const { headers } = request;
  const isNative = url.searchParams.get('_is_native') === '1';
  const token = isNative ? headers.authorization : cookie(headers.cookie, CLIENT_COOKIE);
  return {
    // The kit sends everything but GET as POST, which spares it the browser's question beforehand.
    method: (request.method === 'POST' && url.searchParams.get('_method')) || (request.method ?? 'GET'),
    path: url.pathname.slice(API.length),
    params: {},
    form: await readForm(request),
    client: clientByToken(token ?? ''),
    sessionId: url.searchParams.get('_clerk_session_id'),
    isNative,
    base: originOf(request) + MOUNT,
    userAgent: headers['user-agent'] ?? '',
  };
}

const cookie = (header: string | undefined, name: string) =>
  header
    ?.split('; ')
    .find((part) => part.startsWith(`${name}=`))
    ?.slice(name.length + 1);

async function readForm(request: IncomingMessage): Promise<URLSearchParams> {
  const body = String(await readBody(request, BODY_LIMIT));
  // A picture comes as one long text, without a name.
  return new URLSearchParams(request.headers['content-type'] === 'application/octet-stream' ? { file: body } : body);
}

/** What remembers a client until its next call. */
export function clientHeaders({ client, isNative }: Call): Record<string, string> {
  if (!client) return {};
  if (isNative) return { Authorization: client.token };
  return { 'Set-Cookie': `${CLIENT_COOKIE}=${client.token}; Path=${MOUNT}; HttpOnly; SameSite=Lax; Max-Age=31536000` };
}

export const field = ({ form }: Call, name: string) => form.get(name) ?? '';

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export function emailField(call: Call, name: string): string {
  const email = field(call, name).trim();
  if (!email) throw new Refusal('form_param_nil', name);
  if (!EMAIL.test(email)) throw new Refusal('form_param_format_invalid', name);
  return email;
}

/** A thing, as the kit wants it answered: with the client as it is now. */
export function answer({ client, base }: Call, response: unknown) {
  return { response, client: client && clientJson(client, base) };
}

export const deleted = (call: Call, object: string, id: string) => answer(call, { object, id, deleted: true });
