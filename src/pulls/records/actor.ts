/*
 * Reads an account on a code host from an unknown value, giving null when it has no login.
 */
import { compact, text } from '@/foundation/readers';
import { marked } from '@/message/readers/tolerant';

import { fieldsOf, textOf } from './wire';

/** A person or a bot on a code host. */
export interface Actor {
  login: string;
  name?: string;
  avatar?: string;
  bot?: true;
}

export function actorOf(value: unknown): Actor | null {
  const fields = fieldsOf(value);
  const login = text(fields?.login);
  if (!fields || !login) return null;
  // Kept only when it begins with https, in whatever case; an http address leaves the actor
  // without an avatar.
  const avatar = textOf(fields.avatarUrl);
  return compact({
    login,
    name: text(fields.name),
    avatar: /^https:\/\//i.test(avatar) ? avatar : undefined,
    bot: marked(fields.isBot),
  });
}
