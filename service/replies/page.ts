import { editsLast, writesPage } from '../chat/making';
import type { Reply } from '../chat/reply';

const MENU = `<style>body { margin: 24px; font-family: Georgia, serif; }</style>
<h1>Café by the canal</h1>
<p>Soup of the day: leek.</p>
<button onclick="this.textContent = 'Table kept'">Keep a table</button>
`;

export const page: Reply = {
  about: 'A page of its own, which is edited later in the reply',
  title: 'The café’s page',
  parts: [
    'Here is the page for the door:\n\n',
    writesPage({ title: 'Café by the canal', content: MENU, kind: 'full' }),
    'Let me look whether the soup is still right.\n\n',
    { step: { kind: 'fetch' }, takes: 20_000, done: { sources: 1 } },
    editsLast('html', 1, (html) => html.replace('leek', 'pumpkin')),
    'Print it in A4.',
  ],
};
