/*
 * Describes a call of a connected app. Words recorded with the call win over words built from the
 * server's name, and the summary keeps them when all its steps agree.
 */
import IconPlugConnected from '@tabler/icons-react-native/IconPlugConnected';

import { counted } from '@/foundation/counted';
import { text } from '@/foundation/readers';

import { outcome } from './outcome';
import { distinct, hasWorked, stepKind, type Raw } from './step-kind';

/** A call of a connected app. */
export const mcp = stepKind({
  read: (raw: Raw) => ({
    server: text(raw.server),
    tool: text(raw.tool),
    detail: text(raw.detail),
    action: text(raw.action),
    completed: text(raw.completed),
    ...outcome(raw),
  }),
  glyph: { sf: 'powerplug.fill', fallback: IconPlugConnected },
  // Falls from the recorded action to the server's name, then to plain "Working".
  doing: ({ action, server }) => action ?? (server ? `Using ${server}` : 'Working'),
  done({ ok, server, completed }) {
    if (ok === false) return `Couldn't reach ${server ?? 'that tool'}`;
    return completed ?? (server ? `Used ${server}` : 'Used a connected app');
  },
  all(steps) {
    const [completed] = steps.map(wordsWhenDone);
    // A step with `ok` false has no words here, so one such failure rules this branch out and the
    // summary goes by servers instead.
    if (completed && steps.every((step) => wordsWhenDone(step) === completed)) {
      return `${completed} ${counted(steps.length, 'time')}`;
    }
    const servers = distinct(steps.map(({ server }) => server));
    // One or two servers are named, three give "3 connected apps", and none leaves the general
    // words.
    const apps = servers.length > 2 ? `${servers.length} connected apps` : servers.join(' and ') || 'connected apps';
    // One success among several failures is enough for "Used".
    return `${steps.some(hasWorked) ? 'Used' : "Couldn't reach"} ${apps}`;
  },
  stacks: true,
  runs: true,
  isLight: true,
});

/**
 * Can stand below its use because `all` runs only when called, after the module has loaded.
 */
const wordsWhenDone = ({ ok, completed }: { ok?: boolean; completed?: string }) => (ok === false ? undefined : completed);
