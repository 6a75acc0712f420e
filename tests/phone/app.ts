import { afterAll, afterEach, expect, inject } from 'vitest';

import { phoneScripts } from '../../scripts/lib/running-app.mjs';
import { startService } from '../../service/server';
import { startPhone } from './device/phone';
import type { Platform } from './native/types';
import { personAt } from './person';

declare module 'vitest' {
  interface ProvidedContext {
    platform: Platform;
  }
}

/** So many times faster than in life replies are written. */
export const PACE = 30;

/** The app on a phone, with the demo account signed in. Each test fails when anything in the app has gone wrong. */
export async function openSignedIn() {
  const platform = inject('platform');
  const service = await startService({ port: 0 });
  const phone = startPhone({ platform, folder: phoneScripts.folder, service: service.url });
  const person = personAt(phone);
  /** What the next reply is to tell of itself. */
  const meant: string[] = [];
  afterEach(() => {
    const allowed = meant.splice(0);
    const notices = person.words().filter((words) => /couldn.t be (shown|drawn|loaded)/i.test(words) && !allowed.includes(words));
    expect([...phone.faults.splice(0), ...notices]).toEqual([]);
  });
  afterAll(async () => {
    await phone.stop();
    await service.close();
  });

  /** One of the service's switches. */
  async function turn(name: string, args: object): Promise<any> {
    const headers = { 'content-type': 'application/json' };
    return (await fetch(`${service.url}/service/${name}`, { method: 'POST', headers, body: JSON.stringify(args) })).json();
  }
  await turn('pace', { pace: PACE });
  await person.type('Email', 'demo@example.com');
  await person.type('Password', 'korvu-demo-1');
  await person.press('Sign in');
  await person.see('Message');

  async function say(words: string) {
    await person.type('Message', words);
    await person.press('Send');
  }
  /** Says something in a chat of its own. */
  async function ask(words: string) {
    if (person.named('Thread options')) await person.press('New thread');
    await say(words);
  }
  /** Taps a notification about a thread with that title. */
  async function tapAbout(title: string) {
    const threads: { id: string; title: string }[] = await turn('elsewhere', { account: 'demo@example.com', query: 'threads:listForCurrentUser', args: {} });
    phone.tapNotification({ threadId: threads.find((thread) => thread.title === title)!.id });
  }
  return { ...person, meant, turn, say, ask, tapAbout, phone, pages: phone.pages, views: phone.views, heard: phone.heard };
}
