/*
 * A reply that mixes text with a thought, a search, a page, a sum and a run of Python. Nothing is
 * worked out here: every result is written in advance. The figures lean on each other, though,
 * from the 380 km to the 20 days at the end, so a change to one has to be carried through them
 * all.
 */
import type { Reply } from '../chat/reply';
import { startRun } from '../chat/sandbox';

/**
 * Listed by the search and again by the fetch, as the one page that was read.
 */
const WAY = { url: 'https://en.wikipedia.org/wiki/Portuguese_Way', title: 'Portuguese Way', author: 'Wikipedia' };
const LISBON = { url: 'https://en.wikipedia.org/wiki/Lisbon', title: 'Lisbon', author: 'Wikipedia' };
const PORTO = { url: 'https://en.wikipedia.org/wiki/Porto', title: 'Porto', author: 'Wikipedia' };

export const steps: Reply = {
  about: 'Thinking, a search, a page, a sum and a run of code, with text between them',
  title: 'Walking from Lisbon to Porto',
  thought: 'A good example has several kinds of work in it. How long does it take to walk from Lisbon to Porto? I need the distance first. Then a sensible day’s walk.',
  starter: { prompt: 'How long is the walk from Lisbon to Porto?', icon: 'map' },
  parts: [
    'Let me find out how long it takes to walk from Lisbon to Porto.\n\n',
    { step: { kind: 'search', query: 'walking Lisbon to Porto distance' }, takes: 1400, done: { sources: 3, items: [WAY, LISBON, PORTO] } },
    { step: { kind: 'fetch' }, takes: 1100, done: { sources: 1, items: [WAY] } },
    'There is a marked path all the way: the Portuguese Way, which pilgrims follow to Santiago. The stretch from Lisbon to Porto is about 380 km long.\n\n',
    { step: { kind: 'thought', text: 'Most people walk 20 to 25 km a day with a pack. I’ll take 22.' } },
    { step: { kind: 'calc' }, takes: 500, done: { items: [{ label: 'Days on the way', expression: '380 / 22', result: '17.27' }] } },
    {
      step: { kind: 'python', summary: 'Spread the rest days' },
      // The result is handed in with the code and has to match it: 380 / 22 is 17.27, so 18 days;
      // 18 // 3 is 6 and 2 * 18 // 3 is 12. The two rests make the 20 days of the last text. The
      // 1300 here, in takes and in durationMs describes one run and should stay equal.
      begins: (ctx) => ({ runId: startRun(ctx, { code: 'days = 18\nrests = [days // 3, 2 * days // 3]\nrests', takes: 1300, ok: true, result: '[6, 12]' }) }),
      takes: 1300,
      done: { ok: true, durationMs: 1300 },
    },
    'At 22 km a day you arrive on the **18th day**. With a day of rest in Santarém and another in Coimbra, plan for **20 days**.\n\nSpring and early autumn are kindest: the plains north of Lisbon have little shade.',
  ],
};
