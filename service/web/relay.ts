import type { IncomingMessage, ServerResponse } from 'node:http';

import { claimsOf, hasExpired, sign } from '../auth/tokens';
import { HttpError, readJson, sendJson } from './http';

/** Where the relay to the linked computers lies, and where it passes on how a project looks there. */
export const RELAY = '/code';
export const PROJECT_LOOK = `${RELAY}/project-icon`;

const TICKET_LIFETIME = 60;

export const createTicket = (deviceId: string) => sign({ device: deviceId }, TICKET_LIFETIME);

const LOGO = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path fill="#3a6ea5" d="M3 21V9l9-6 9 6v12h-6v-7H9v7z"/></svg>';

const PROJECTS = new Map<unknown, object>([
  ['garden', { name: 'Kitchen garden', face: { kind: 'emoji', emoji: '🌱' } }],
  ['workshop', { name: 'Open workshop', picture: { type: 'image/svg+xml', data: Buffer.from(LOGO).toString('base64') } }],
]);

export async function serveProjectLook(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const claims = claimsOf(String(request.headers['korvu-ticket']));
  if (!claims?.device || hasExpired(claims)) throw new HttpError(401, 'This ticket is not good, or no longer.');
  const { projectId } = await readJson(request, 10_000);
  const project = PROJECTS.get(projectId);
  if (!project) throw new HttpError(404, 'There is no such project.');
  sendJson(response, project);
}
