import path from 'node:path';
import { expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { sources, SRC } from '../../tests/sources';

/** A store, map or set that a module makes while it loads, and fills later. */
interface Holder {
  kind: 'createStore' | 'new Map' | 'new Set';
  /** Such as "code/sessions/code-target.ts:11". */
  place: string;
  fill(value: unknown): void;
  isFilled(value: unknown): boolean;
}
const { holders, note } = vi.hoisted(() => {
  const holders: Holder[] = [];
  const note = (holder: Omit<Holder, 'place'>) => {
    const caller = new Error().stack?.split('\n').find((line, index) => index > 0 && !line.includes('forget-user.test'));
    // Within a function there would be its name.
    const place = /^ +at \/.*\/src\/(.+:\d+):\d+$/.exec(caller ?? '')?.[1];
    if (place) holders.push({ ...holder, place });
  };
  return { holders, note };
});

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));
vi.mock('expo-router', () => ({}));
vi.mock('@/foundation/store', async (load) => {
  const real = await load<typeof import('@/foundation/store')>();
  return {
    ...real,
    createStore(initial: unknown) {
      const store = real.createStore(initial);
      note({ kind: 'createStore', fill: (value) => store.set(() => value), isFilled: (value) => store.get() === value });
      return store;
    },
  };
});

const files = (fits: (text: string) => boolean) => [...sources].filter(([, text]) => fits(text)).map(([file]) => file);

const forgets = (text: string) => /^ *forgetOnSignOut\(/m.test(text);
/** Constants are written in capitals, and listeners are no data. */
const HOLDS = /^(?:export )?const (?!listeners|followers)[a-z]\w*(?:: .*)? = (createStore|new (?:Map|Set)(?=(?:<.*>)?\(\)))/m;

/** What these hold is no person's, but the phone's, the app's or the backend's. */
const OF_NOBODY = [
  'activities/live-activity.ts',
  'app-state/app-update.ts',
  'app-state/back-just-now.ts',
  'app-state/call-window.ts',
  'app-state/launch.ts',
  'app-state/thread-host.ts',
  'app-state/voice-call-requests.ts',
  'blocks/expressions/syntax.ts',
  'charts/diagrams/look.ts',
  // It runs in the page of a visual, which goes with its frame.
  'files/visuals/runtime/live-data.ts',
  'foundation/backend/live-query.ts',
  'foundation/file-kinds/media-types.ts',
  'foundation/format-number.ts',
  'foundation/glyphs/glyph-for.ts',
  'foundation/prefs.ts',
  'foundation/reduced-motion.ts',
  'foundation/theme/scheme.ts',
  'foundation/theme/theme.ts',
  'home/app-shell.tsx',
  'prose/text-shapes.ts',
  // Each form leaves it with its page.
  'secure/open-forms.ts',
  'settings/render-page.tsx',
  'thread-data/send-options.ts',
  // It ends with the page that is written in.
  'threads/projects/writing-instructions.ts',
];

it('every module that holds something of a person says how it is forgotten', () => {
  const silent = files((text) => HOLDS.test(text) && !forgets(text));
  const missing = silent.filter((file) => !OF_NOBODY.includes(file));
  expect(missing, 'These need a forgetOnSignOut(…), or a place in OF_NOBODY').toEqual([]);
});

it('every store is empty once the person has left', async () => {
  const { Map: RealMap, Set: RealSet } = globalThis;
  vi.stubGlobal(
    'Map',
    class extends RealMap<unknown, unknown> {
      constructor(entries?: Iterable<[unknown, unknown]>) {
        super(entries ?? []);
        if (!entries) note({ kind: 'new Map', fill: (value) => this.set('key', value), isFilled: () => this.size > 0 });
      }
    },
  );
  vi.stubGlobal(
    'Set',
    class extends RealSet<unknown> {
      constructor(entries?: Iterable<unknown>) {
        super(entries ?? []);
        if (!entries) note({ kind: 'new Set', fill: (value) => this.add(value), isFilled: () => this.size > 0 });
      }
    },
  );
  await Promise.all(files(forgets).map((file) => import(path.join(SRC, file))));
  vi.unstubAllGlobals();

  const own = holders.filter(({ kind, place }) => {
    const [file = '', line] = place.split(':');
    const made = sources.get(file)?.split('\n')[Number(line) - 1] ?? '';
    return !OF_NOBODY.includes(file) && HOLDS.exec(made)?.[1] === kind;
  });
  expect(own.length).toBeGreaterThan(20);
  for (const holder of own) holder.fill(ANYTHING);
  forgetUser();
  expect(own.filter((holder) => holder.isFilled(ANYTHING)).map(({ place }) => place)).toEqual([]);
});

/** Bears whatever a module does with what it holds. */
const ANYTHING: unknown = new Proxy(() => {}, {
  get: (_, key) => (key === Symbol.iterator ? () => [][Symbol.iterator]() : key === Symbol.toPrimitive ? () => 0 : ANYTHING),
  apply: () => ANYTHING,
});
