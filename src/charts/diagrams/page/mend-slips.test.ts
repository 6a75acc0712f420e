import mermaid from 'mermaid';
import { expect, it } from 'vitest';

import { withSafeLabels } from './label-signs';
import { withoutSlips } from './mend-slips';

it.each([
  'flowchart TD\n  A[User (Browser)] --> B{Logged in? (yes/no)}\n  B --> C[Show f(x)]',
  'flowchart LR\n  D[Print "Even"] --> E("a (b)") --> F',
  'flowchart TD\n  A -->|f(x) = x^2| B((Sum (1)))',
  'graph TD\n  A[Start] --> end\n  subgraph Front (UI)\n    C --> D\n  end',
  'flowchart TD\n  // The way in\n  A --> B // and out',
  'pie title Shares\n  "One" : 0.97%\n  "Two" : 99.03 %',
  'sequenceDiagram\n  A->>B: Fetch it; then wait\n  B-->>A: Done;',
  'flowchart TD\n  A[Total: {sum}] --> B[[List [1, 2]]]\n  B -.-> C[/Say "hi" (now)/]',
])('reads %j once its slips are mended', async (source) => {
  await expect(mermaid.parse(withSafeLabels(source))).rejects.toThrow();
  await expect(mermaid.parse(withSafeLabels(withoutSlips(source)))).resolves.toBeTruthy();
});
