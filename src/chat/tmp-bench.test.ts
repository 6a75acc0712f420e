import { it } from 'vitest';
import { toChatMessage } from './message';
import { toPhase } from './phases';
import { createChatBook } from './row-handover';
import { mergeRows } from './merge-rows';
import { compact } from '@/foundation/readers';
it('bench', () => {
  const make = (n: number) => JSON.parse(JSON.stringify(Array.from({ length: n }, (_, i) => ({ id: `${i}`, role: i % 2 ? 'assistant' : 'user', content: 'word '.repeat(400) + i, createdAt: i, status: 'complete', streamId: `s${i}`, phases: i % 2 ? [{ kind: 'thought', text: 'x'.repeat(500), durationMs: 3, contentOffset: 0 }, { kind: 'search', items: Array.from({ length: 8 }, (_, k) => ({ url: `https://a.b/${k}`, title: 'T' })), sources: 8, contentOffset: 0 }] : undefined }))));
  for (let k = 0; k < 6; k += 1) {
    const rows = make(500);
    const a = performance.now();
    mergeRows(createChatBook(), { server: rows, pending: [], paints: undefined, previewOf: undefined });
    const b = performance.now();
    rows.forEach((r: any) => toChatMessage(r));
    const c = performance.now();
    rows.forEach((r: any) => r.phases?.forEach((p: any, i: number) => toPhase(p, 'a', i)));
    const d = performance.now();
    for (let i = 0; i < 2500; i += 1) compact({ url: 'x', title: 'y', author: undefined });
    const e = performance.now();
    const json = JSON.stringify(rows); const f = performance.now(); JSON.parse(json); const g = performance.now();
    console.log('run', k, 'merge', (b - a).toFixed(2), 'toChat', (c - b).toFixed(2), 'phases', (d - c).toFixed(2), 'compact', (e - d).toFixed(2), 'parse', (g - f).toFixed(2));
  }
});
