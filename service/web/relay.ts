import type { IncomingMessage, ServerResponse } from 'node:http';

import type { WebSocket } from 'ws';

import { claimsOf, hasExpired, sign } from '../auth/tokens';
import type { Backend } from '../backend/backend';
import { computerChanges, computersOf } from '../chat/computers';
import { Line, type LineFault } from '../computer/line';
import type { Computer } from '../computer/computer';
import { fileAt } from '../computer/files';
import { pullPatch } from '../computer/pull/patch';
import { HttpError, originOf, readJson, sendJson } from './http';

/** Where the relay to the linked computers lies. What it passes on beside the socket lies below it. */
export const RELAY = '/code';

const TICKET_LIFETIME = 60;

export const createTicket = (account: string, deviceId: string) => sign({ account, device: deviceId }, TICKET_LIFETIME);

const TICKET_REFUSED = 4401;
const OFFLINE = 4404;
const MOST_LINKS = 12;

/** Joins the sockets of phones to the computers behind them. */
export class Relay {
  private readonly lines = new Map<Line, Computer>();

  constructor(private readonly backend: Backend) {
    backend.follow((writes) => {
      if (writes.some(({ table }) => table === computerChanges)) queueMicrotask(() => this.hangUp());
    });
  }

  accept(socket: WebSocket, request: IncomingMessage): void {
    const computer = this.computerOf(new URL(request.url ?? '', originOf(request)).searchParams.get('ticket') ?? '', originOf(request));
    // A socket can be closed with a reason only once it is open.
    if (!computer) return socket.close(TICKET_REFUSED);
    const line = new Line(socket, computer);
    const end = endOf(computer);
    if (end !== undefined) return line.suffer({ close: end });
    this.lines.set(line, computer);
    socket.on('close', () => this.lines.delete(line));
    const fault = this.backend.switches.nextLine(computer.account);
    if (fault) line.suffer(fault);
  }

  /** Befalls the lines that stand now, and the next ones: so many of them, or all. */
  suffer({ times, ...fault }: LineFault & { times?: number }, account?: string): void {
    this.backend.switches.setLine({ fault, times }, account);
    for (const [line, of] of this.lines) if (account === undefined || of.account === account) line.suffer(fault);
  }

  /** Nobody goes on talking to a computer that was unlinked or turned off. */
  private hangUp(): void {
    for (const [line, computer] of this.lines) {
      const end = endOf(computer);
      if (end !== undefined) line.suffer({ close: end });
    }
  }

  async serve({ pathname }: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (pathname === `${RELAY}/files`) return this.serveFiles(request, response);
    const channel = SIDE_CHANNELS[pathname.slice(RELAY.length + 1)];
    if (!channel) throw new HttpError(404, 'The relay passes on no such thing.');
    const computer = this.computerOf(String(request.headers['korvu-ticket']), originOf(request));
    if (!computer) throw new HttpError(401, 'This ticket is not good, or no longer.');
    sendJson(response, await channel(await readJson(request, 10_000), computer));
  }

  /** What lies behind some links, of which the computer gives twelve at a time. It tells in the answer why it gives none. */
  private async serveFiles(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { ticket, links } = await readJson(request, 100_000);
    const refuse = (reason: string) => sendJson(response, { ok: false, reason });
    const computer = this.computerOf(String(ticket), originOf(request));
    if (!computer) return refuse('ticket');
    if (!computer.transact(({ db }) => computersOf(db).some(({ id, online }) => id === computer.deviceId && online))) return refuse('offline');
    if (!Array.isArray(links) || links.length > MOST_LINKS) return refuse('bad');
    const files = links.map((link) => {
      const file = fileAt(String(link));
      return file ? { type: file.type, data: Buffer.from(file.text).toString('base64') } : null;
    });
    sendJson(response, { ok: true, files });
  }

  private computerOf(ticket: string, origin: string): Computer | null {
    const claims = claimsOf(ticket);
    if (!claims?.device || hasExpired(claims)) return null;
    const account = String(claims.account);
    const computer: Computer = { account, deviceId: String(claims.device), transact: (run) => this.backend.transact(account, origin, run) };
    return endOf(computer) === TICKET_REFUSED ? null : computer;
  }
}

/** The code with which lines to this computer end, when there can be none. */
function endOf({ deviceId, transact }: Computer): number | undefined {
  const found = transact(({ db }) => computersOf(db).find(({ id }) => id === deviceId));
  if (!found) return TICKET_REFUSED;
  return found.online ? undefined : OFFLINE;
}

type SideChannel = (body: Record<string, unknown>, computer: Computer) => unknown;

const LOGO = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path fill="#3a6ea5" d="M3 21V9l9-6 9 6v12h-6v-7H9v7z"/></svg>';

const PROJECTS = new Map<unknown, object>([
  ['garden', { name: 'Kitchen garden', face: { kind: 'emoji', emoji: '🌱' } }],
  ['ferry', { name: 'Ferry times', face: { kind: 'lucide', name: 'zap', color: 'sky' } }],
  ['workshop', { name: 'Open workshop', picture: { type: 'image/svg+xml', data: Buffer.from(LOGO).toString('base64') } }],
]);

/** Plain requests to the computer, by the last part of their address. */
const SIDE_CHANNELS: Record<string, SideChannel> = {
  'project-icon': ({ projectId }) => {
    const project = PROJECTS.get(projectId);
    if (!project) throw new HttpError(404, 'There is no such project.');
    return project;
  },
  'pull-diff': pullPatch,
};
