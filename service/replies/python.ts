import type { Reply } from '../chat/reply';
import { leaveFiles, startRun } from '../chat/sandbox';
import { stagesFile } from './samples/files';

const STAGES = `stages = [("Lisbon", 0), ("Santarém", 85), ("Coimbra", 210), ("Porto", 380)]

for (start, a), (end, b) in zip(stages, stages[1:]):
    print(f"{start:>9} to {end:<9} {b - a:>4} km, {round((b - a) / 22)} days")

sum(b - a for (_, a), (_, b) in zip(stages, stages[1:]))
`;

export const python: Reply = {
  about: 'A reply that runs code: one run prints for three seconds, one fails, and one can’t be found',
  title: 'The stages of a long walk',
  parts: [
    'I’ll add up the stages.\n\n',
    {
      step: { kind: 'python', summary: 'Add up the stages' },
      begins: (ctx) => ({
        runId: startRun(ctx, {
          code: STAGES,
          fresh: true,
          prints: ['   Lisbon to Santarém    85 km, 4 days', ' Santarém to Coimbra    125 km, 6 days', '  Coimbra to Porto      170 km, 8 days'],
          takes: 3000,
          ok: true,
          result: '380',
          skipped: [{ path: '/mnt/data/tracks.gpx', size: 2_097_152, reason: 'Too large to keep' }],
        }),
      }),
      takes: 3000,
      done: (ctx) => ({ ok: true, durationMs: 3000, files: leaveFiles(ctx, [stagesFile]) }),
    },
    'Three stages, 380 km. Now the heights.\n\n',
    {
      step: { kind: 'python' },
      begins: (ctx) => ({ runId: startRun(ctx, { code: 'heights["Coimbra"]', takes: 900, ok: false, error: 'NameError: name \'heights\' is not defined' }) }),
      takes: 900,
      done: { ok: false, error: 'NameError: name \'heights\' is not defined', durationMs: 900 },
    },
    'I have no heights here. Let me look elsewhere.\n\n',
    { step: { kind: 'python', runId: 'gone' }, takes: 600, done: { ok: false, error: 'The sandbox was closed.', durationMs: 600 } },
    'It is 380 km in three stages. How steep they are you’ll have to find out on foot.',
  ],
};
