/*
 * Turns a table of "METHOD /path" names into one function that finds and runs the route for a
 * call. The names are split once, when the router is made; the values of a path's :parts are put
 * on the call before the handler gets it.
 */
import type { Call } from './call';
import { Refusal } from './refusal';

/** Answers by method and path, such as "POST /client/sign_ins/:id/reset_password". */
export type Routes = Record<string, (call: Call) => unknown>;

/**
 * Drops empty parts, so "/client/" is the same as "/client", and "/" has none.
 */
const partsOf = (path: string) => path.split('/').filter(Boolean);

export function router(routes: Routes) {
  const table = Object.entries(routes).map(([name, run]) => {
    const [method, path = ''] = name.split(' ');
    return { method, parts: partsOf(path), run };
  });

  return (call: Call): unknown => {
    const parts = partsOf(call.path);
    const route = table.find(
      (it) => it.method === call.method && it.parts.length === parts.length && it.parts.every((part, i) => part.startsWith(':') || part === parts[i]),
    );
    if (!route) throw new Refusal('resource_not_found');
    // With "/client/sessions/:session/end", the path "/client/sessions/s1/end" gives { session:
    // "s1" }.
    const params = Object.fromEntries(route.parts.flatMap((part, i) => (part.startsWith(':') ? [[part.slice(1), parts[i] ?? '']] : [])));
    return route.run(Object.assign(call, { params }));
  };
}
