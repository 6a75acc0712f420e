import { expect, it } from 'vitest';

import { loudness, OrbStateMachine, type Heard } from './orb-state';

const QUIET: Heard = { connecting: false, muted: false, paused: false, working: false, inLevel: 0, outLevel: 0 };

/** The moods of a call that is sampled ten times a second, each with the time at which it began. */
function moods(heardAt: (time: number) => Partial<Heard>, until: number) {
  const machine = new OrbStateMachine();
  const changes: [time: number, mood: string][] = [];
  for (let time = 0; time <= until; time += 100) {
    const mood = machine.update({ ...QUIET, ...heardAt(time) }, time);
    if (mood !== changes.at(-1)?.[1]) changes.push([time, mood]);
  }
  return changes;
}

it.each<[string, (time: number) => Partial<Heard>, [number, string][]]>([
  ['a short noise', (time) => ({ outLevel: time === 500 ? 1 : 0 }), [[0, 'idle']]],
  [
    'the assistant, who ends softly',
    (time) => ({ outLevel: time < 500 ? 0.2 : time < 1000 ? 0.06 : 0 }),
    [[0, 'idle'], [100, 'speaking'], [1400, 'idle']],
  ],
  [
    'a person without an answer',
    (time) => ({ inLevel: time <= 1000 ? 0.3 : 0 }),
    [[0, 'idle'], [100, 'listening'], [1700, 'idle'], [2000, 'thinking'], [5600, 'idle']],
  ],
  [
    'a muted person, and the assistant',
    (time) => ({ muted: true, inLevel: 1, outLevel: time >= 1000 ? 0.5 : 0 }),
    [[0, 'asleep'], [1100, 'speaking']],
  ],
  ['a task', (time) => ({ working: true, paused: time >= 1000 }), [[0, 'thinking'], [1000, 'asleep']]],
])('hears %s', (_, heardAt, expected) => {
  expect(moods(heardAt, 6000)).toEqual(expected);
});

it('spreads out low levels', () => {
  expect([-1, 0.01, 0.25, 0.5].map(loudness)).toEqual([0, expect.closeTo(0.15), 0.75, 1]);
});
