import mermaid from 'mermaid';
import { expect, it } from 'vitest';

import { safeSource } from './safe-source';

async function parse(text: string) {
  await mermaid.parse(text);
  return mermaid.mermaidAPI.getDiagramFromText(text);
}

it('leaves no picture and no style to be fetched', async () => {
  const flow = 'flowchart TD\n  A@{ img: "https://example.com/?secret", label: "Map" }\n  B["url(https://example.com)"]';
  const safe = await safeSource(flow, parse);
  expect(safe).toContain('img: "", label: "Map"');
  expect(safe).toContain('B["url(https://example.com)"]');
  const hidden = 'flowchart TD\n  A@{ img: "\\x68ttps://example.com/?secret" }';
  await expect(safeSource(hidden, parse)).rejects.toThrow('loads pictures');

  const states = 'stateDiagram-v2\n  [*] --> A\n  classDef x cursor:u\\rl(https://example.com/c),fill:url(#own)\n  class A x';
  expect(await safeSource(states, parse)).toContain('cursor:url(#https://example.com/c),fill:url(#own)');
});
