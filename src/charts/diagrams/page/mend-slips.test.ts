/*
 * Runs mended sources through the real mermaid parser. `withoutSlips` gets sources that the parser
 * refuses, `asMeant` those whose words would be lost or misread. Each result passes through
 * `withSafeLabels` before it is parsed, so the mends are tested together with that step.
 */
import mermaid from 'mermaid';
import { expect, it } from 'vitest';

import { withSafeLabels } from './label-signs';
import { asMeant, withoutSlips } from './mend-slips';

// A source may hold several slips. In the pie, "1,200" becomes 1200, "$50" becomes 50 and Fun gets
// its quotes; "A --> B" without a header gets "flowchart TD" in front.
it.each([
  'flowchart TD\n  A[User (Browser)] --> B{Logged in? (yes/no)}\n  B --> C[Show f(x)]',
  'flowchart LR\n  D[Print "Even"] --> E("a (b)") --> F',
  'flowchart TD\n  A -->|f(x) = x^2| B((Sum (1)))',
  'graph TD\n  A[Start] --> end\n  subgraph Front (UI)\n    C --> D\n  end',
  'flowchart TD\n  // The way in\n  A --> B // and out',
  'pie title Shares\n  "One" : 0.97%\n  "Two" : 99.03 %',
  'sequenceDiagram\n  A->>B: Fetch it; then wait\n  B-->>A: Done;',
  'flowchart TD\n  A[Total: {sum}] --> B[[List [1, 2]]]\n  B -.-> C[/Say "hi" (now)/]',
  'flowchart TD\n  Start Here --> B %% then\n  B -> C\n  B -- x > 5 (no) --> C',
  'graph TD\n  title My flow\n  A --> B',
  '---\ntitle: One: two\n---\nflowchart TD\n  A --> B',
  'A --> B\n  B --> C',
  'pie\n  "Rent": 1,200\n  Fun: $50',
  'sequenceDiagram\n  A->>+B: Hi\n  B-->>-A: Hey\n  B-->>-A: Again',
  'erDiagram\n  User ||--o{ Post\n  Post }o--|| Tag : has many',
  'classDiagram\n  class A {\n    +all(k: string) Map<string, int>\n  }\n  interface B\n  B <|.. A',
  'mindmap\n  Trip\n    Food\n  Sights',
  'timeline\n  title Today\n  14:30 : Tea',
  'quadrantChart\n  Plan B (new): [0.8, 0.2]',
])('reads %j once its slips are mended', async (source) => {
  // Without this check a source that needs no mending would pass too and prove nothing.
  await expect(mermaid.parse(withSafeLabels(source))).rejects.toThrow();
  await expect(mermaid.parse(withSafeLabels(withoutSlips(source)))).resolves.toBeTruthy();
});

// The second text is only a part of the result. In the gantt row the split falls at the last colon
// with a blank after it, so "1:1" is escaped and "09:00" stays.
it.each([
  ['sequenceDiagram\n  A->>B: Fix #12 &#35; #quot;', 'A->>B: Fix #35;12 &#35;'],
  ['stateDiagram-v2\n  [*] --> Not Started', '  state "Not Started" as Not_Started\n  [*] --> Not_Started'],
  ['mindmap\n  root((Trip))\n    Pizza (hot)', 'topic["Pizza (hot)"]'],
  ['flowchart LR\n  A --No--> B', 'A -->|No| B'],
  ['gantt\n  Call at 1:1: 09:00, 1h', '\u2060Call at 1#58;1: 09:00, 1h'],
  ['classDiagram\n  A : +size(): int', 'A : +size() int'],
])('keeps words of %j that the engine would leave out or split', async (source, meant) => {
  expect(asMeant(source)).toContain(meant);
  await expect(mermaid.parse(withSafeLabels(asMeant(source)))).resolves.toBeTruthy();
});

it('leaves whole diagrams as they are', () => {
  // Near misses of the patterns: "--x" and "--o" are arrow ends, and ":done" has no blank after
  // its colon.
  for (const source of ['flowchart LR\n  A --x B\n  A --o B\n  A -- No --> B', 'stateDiagram-v2\n  [*] --> A : go\n  state B {\n    C --> D\n  }', 'mindmap\n  root((Trip to Rome))\n    a[Food]', 'gantt\n  Books :done, a, 2030-01-01, 3d'])
    expect(asMeant(source)).toBe(source);
});
