import type { Reply } from '../chat/reply';

const SANTAREM = { url: 'https://www.cm-santarem.pt/visitar', title: 'Dormir em Santarém' };

export const plan: Reply = {
  about: 'A reply that works to a plan',
  title: 'A walk in March',
  parts: [
    'I’ll take this one step at a time.\n\n',
    {
      step: {
        kind: 'plan',
        steps: [{ title: 'Find out how far it is' }, { title: 'Find places to sleep that are open in March and take people who arrive late' }, { title: 'Spread the days' }, { title: 'Write it down' }],
      },
      takes: 900,
    },
    { turnsTo: 0 },
    { step: { kind: 'thought', text: 'From Lisbon to Porto there is a marked path. It should be about 380 km long.' } },
    { step: { kind: 'search', query: 'Portuguese Way length' }, takes: 1500, done: { sources: 1, items: [SANTAREM] } },
    { turnsTo: 1 },
    { step: { kind: 'fetch' }, takes: 2500, done: { sources: 1, items: [SANTAREM] } },
    { step: { kind: 'mcp', server: 'Maps', action: 'Looking for beds on the map', completed: 'Found beds on the map' }, takes: 2500, done: { ok: true } },
    { turnsTo: 2 },
    { step: { kind: 'calc' }, takes: 1800, done: { expression: '380 / 22', result: '17.27', label: 'the days' } },
    { turnsTo: 3 },
    'Start on the **1st of March** and walk 22 km a day. You sleep in Santarém on the 4th, in Coimbra on the 10th, and reach Porto on the 18th. Every place on the way is open by then.',
    { turnsTo: 4 },
  ],
};
