/*
 * Checks that links in diagrams can be read where URL.canParse is missing.
 */
import mermaid from 'mermaid';
import { expect, it } from 'vitest';

it('reads a diagram with a link in web views of older systems', async () => {
  // Must come before the import, as the replacement is put in while that module loads.
  Object.assign(URL, { canParse: undefined });
  await import('./draw-diagram');
  await expect(mermaid.parse('flowchart TD\n  A --> B\n  click A "https://a.b/c"')).resolves.toBeTruthy();
});
