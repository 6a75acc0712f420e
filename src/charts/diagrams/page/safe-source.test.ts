/*
 * Feeds `safeSource` with what the real mermaid parser makes of a text. Addresses that can be
 * found in the source are taken out or broken up, and the rest of the diagram is kept. Those that
 * only appear once escapes are read make it throw.
 */
import mermaid from 'mermaid';
import { expect, it } from 'vitest';

import { safeSource } from './safe-source';

async function parse(text: string) {
  const { config } = await mermaid.parse(text);
  const { db } = await mermaid.mermaidAPI.getDiagramFromText(text);
  return { db, config };
}

// Pictures of nodes and actors are emptied by their address; in styles a U+2060 parts the name
// from its bracket, while "url(#own)" stays.
it.each([
  ['flowchart TD\n  A@{ img: "https://a.b/?c", label: "Map" }', 'img: "", label: "Map"'],
  ['flowchart TD\n  B["url(https://a.b)"]', 'B["url\u2060(https://a.b)"]'],
  ['sequenceDiagram\n  participant A\n  properties A: {"icon": "https://a.b/?c"}', '{"icon": ""}'],
  ['sequenceDiagram\n  rect url(https://a.b/?c)\n  A->>B: Hi\n  end', 'rect url\u2060(https://a.b/?c)'],
  ['gantt\n  todayMarker cursor:-webkit-image-set("https://a.b" 1x)\n  A : 2030-01-01, 3d', 'set\u2060("https:'],
  ['stateDiagram-v2\n  classDef x cursor:u\\rl(https://a.b),fill:url(#own)\n  class A x', 'u\\rl\u2060(https://a.b),fill:url(#own)'],
  ['stateDiagram-v2\n  classDef x cursor:\\75 \\000052l(https://a.b)\n  class A x', 'l\u2060(https://a.b)'],
])('leaves no picture and no style to be fetched in %j', async (source, safe) => {
  expect(await safeSource(source, parse)).toContain(safe);
});

// The address in the parsed node differs from its spelling in the source, so replacing it changes
// nothing and the second parse finds it again. The other rows are caught in the config.
it.each([
  'flowchart TD\n  A@{ img: "\\x68ttps://a.b/?c" }',
  '%%{init: {"sankey": {"linkColor": "\\u0075rl(https://a.b/?c)"}}}%%\nsankey-beta\n\nA,B,10\n',
  '%%{init: {"sankey": {"linkColor": "u\\\\72l(https://a.b/?c)"}}}%%\nsankey-beta\n\nA,B,10\n',
  '%%{init: {"sankey": {"linkColor": "u\\\\72\\r\\nl(https://a.b/?c)"}}}%%\nsankey-beta\n\nA,B,10\n',
])('refuses a hidden address: %j', async (source) => {
  await expect(safeSource(source, parse)).rejects.toThrow('loads pictures');
});
