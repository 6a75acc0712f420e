import type { IncomingMessage, ServerResponse } from 'node:http';

import { v, type JSONValue, type ObjectType, type PropertyValidators } from 'convex/values';

import { accountByEmail, accountById, createAccount } from '../auth/accounts';
import { refuseNext } from '../auth/planned-refusals';
import { forgetProofs, revokeSessions } from '../auth/sessions';
import { setTokenLifetime } from '../auth/tokens';
import type { Backend } from '../backend/backend';
import { checkArgs } from '../backend/check-args';
import type { SyncServer } from '../backend/sync-server';
import { HttpError, originOf, readJson, sendJson } from './http';
import type { Relay } from './relay';

type Switch = { args: PropertyValidators; run: (args: never, origin: string) => unknown };

function valueOf(outcome: ReturnType<Backend['mutation']>) {
  if (!outcome.success) throw new HttpError(400, outcome.message);
  return outcome.value;
}

const BODY_LIMIT = 64 * 1024 * 1024;

/** Everyone is meant where no account is named. */
const account = v.optional(v.string());

const secondFactor = v.union(v.literal('totp'), v.literal('phone_code'), v.literal('email_code'));

const uploadFault = v.union(v.literal('refuse'), v.literal('cut'), v.literal('garble'));

/** The switches for tests and for looking at states: POST /service/NAME with a JSON body. */
export function switchRoutes(backend: Backend, sync: SyncServer, relay: Relay) {
  const declare = <A extends PropertyValidators>(args: A, run: (args: ObjectType<A>, origin: string) => unknown): Switch => ({ args, run });

  const switches = new Map<string, Switch>(
    Object.entries({
      delay: declare({ account, ms: v.number() }, (args) => backend.switches.setDelay(args.ms, args.account)),
      pace: declare({ account, pace: v.number() }, (args) => backend.setPace(args.pace, args.account)),
      lacks: declare({ account, names: v.array(v.string()) }, (args) => backend.switches.setLacks(args.names, args.account)),
      fail: declare({ account, call: v.string(), words: v.string(), typed: v.optional(v.boolean()) }, ({ call, words, typed, ...args }) =>
        backend.switches.setTrap({ kind: 'fail', call, words, ...(typed && { data: words }) }, args.account),
      ),
      cut: declare({ account, call: v.optional(v.string()), when: v.optional(v.union(v.literal('before'), v.literal('after'))) }, (args) =>
        args.call === undefined ? sync.cut(args.account) : backend.switches.setTrap({ kind: 'cut', call: args.call, when: args.when ?? 'before' }, args.account),
      ),
      stall: declare({ account, ms: v.number() }, (args) => sync.stall(args.ms, args.account)),
      uploads: declare({ account, speed: v.optional(v.number()), next: v.optional(v.array(uploadFault)) }, ({ speed, next = [], ...args }) =>
        backend.switches.setUploads({ speed, next }, args.account),
      ),
      line: declare(
        { account, close: v.optional(v.number()), reason: v.optional(v.string()), silent: v.optional(v.boolean()), defect: v.optional(v.string()), times: v.optional(v.number()) },
        ({ account: of, ...fault }) => relay.suffer(fault, of),
      ),
      join: declare({ email: v.string(), password: v.string(), secondFactor: v.optional(secondFactor) }, (args) => createAccount(args).id),
      refuse: declare({ email: v.string(), code: v.string() }, (args) => refuseNext(args.email, args.code)),
      revoke: declare({ account: v.string() }, (args) => revokeSessions(args.account)),
      doubt: declare({ account: v.string() }, (args) => forgetProofs(args.account)),
      tokens: declare({ seconds: v.optional(v.number()) }, (args) => setTokenLifetime(args.seconds)),
      holds: declare({ account: v.string(), words: v.string() }, (args) => backend.holds(args.words, args.account)),
      reset: declare({ account }, (args) => backend.reset(args.account)),
      run: declare({ account: v.string(), call: v.string(), args: v.optional(v.any()) }, (args, origin) =>
        valueOf(backend.backstage(args.call, (args.args ?? {}) as JSONValue, { account: args.account, origin })),
      ),
      elsewhere: declare({ account: v.string(), query: v.optional(v.string()), mutation: v.optional(v.string()), args: v.any() }, ({ query, mutation = '', args, ...of }, origin) => {
        const caller = { account: of.account, origin };
        return valueOf(query ? backend.query(query, args as JSONValue, caller).outcome : backend.mutation(mutation, args as JSONValue, caller));
      }),
    }),
  );

  return async (url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> => {
    if (!isFromHere(request)) throw new HttpError(403, 'The switches answer this machine only.');
    const found = switches.get(url.pathname.slice('/service/'.length));
    if (!found || request.method !== 'POST') throw new HttpError(404, `POST to one of: ${[...switches.keys()].join(', ')}.`);
    const args = await readJson(request, BODY_LIMIT);
    if (typeof args.account === 'string') {
      const found = accountByEmail(args.account) ?? accountById(args.account);
      if (!found) throw new HttpError(400, `There is no account ${args.account}.`);
      args.account = found.id;
    }
    try {
      checkArgs(found.args, args);
    } catch (error) {
      throw new HttpError(400, (error as Error).message);
    }
    sendJson(response, found.run(args as never, originOf(request)) ?? null);
  };
}

const LOOPBACK_ADDRESS = /^(::1|(::ffff:)?127\.[\d.]+)$/;
const LOOPBACK_HOST = /^(localhost|127\.[\d.]+|\[::1\])(:\d+)?$/;

/** Neither another machine nor a web page of another site that the developer happens to have open. */
function isFromHere({ socket, headers }: IncomingMessage): boolean {
  const isSameSite = headers.origin === undefined || headers.origin === `http://${headers.host}`;
  return LOOPBACK_ADDRESS.test(socket.remoteAddress ?? '') && LOOPBACK_HOST.test(headers.host ?? '') && isSameSite;
}
