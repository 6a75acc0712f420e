import { expect, it } from 'vitest';

import { decodeReferences } from './character-references';

it('reads characters by name and number, each once', () => {
  expect(decodeReferences('&lt;b&gt; &amp;lt; &#39;&nbsp;a &rarr; 2 &times; 3&#xb0;, &Omega; &frac12; a&b; ?x=1&copy=2')).toBe(
    "<b> &lt; '\u00a0a → 2 × 3°, Ω ½ a&b; ?x=1&copy=2",
  );
});
