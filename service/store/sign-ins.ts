import { newId, table, type Writer } from '../backend/tables';
import { apps, servers } from './installed';

/** Pages on which somebody may sign in to an app or a server, each good for one answer. */
export const signIns = table<{ id: string; serverId: string }>('signInPages');

export function openSignIn({ db, account, origin }: { db: Writer; account: string; origin: string }, serverId: string): string {
  if (!apps.find(db, serverId) && !servers.find(db, serverId)) throw new Error('Server not found');
  const id = newId();
  db.add(signIns, { id, serverId });
  return `${origin}/sign-in-page/${account}/${id}`;
}
