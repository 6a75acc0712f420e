import { codeTasks, documents, pages } from '../chat/artifacts';
import type { Reply } from '../chat/reply';

const PLAN = `# Open workshop

**Saturday, 10 to 4.** Bring something that is broken.

1. Put your thing on the table by the door and write its fault on a card.
2. Find a repairer whose apron has the same colour as the card.
3. Stay. You do the repairing; they tell you how.

| Table | What is mended there |
| --- | --- |
| Green | Clothes and bags |
| Blue | Lamps, kettles, radios |
| Red | Bicycles |
`;

const CLOCK = `<!doctype html>
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 0; display: grid; place-items: center; height: 160px; font: 600 40px system-ui; color: #3a6ea5 }
</style>
<output></output>
<script>
  const show = () => (document.querySelector('output').textContent = new Date().toLocaleTimeString());
  setInterval(show, 1000);
  show();
</script>
`;

export const files: Reply = {
  about: 'A reply that writes a document and a page and starts a code session',
  title: 'An open workshop',
  parts: [
    'I’ll write the invitation first.\n\n',
    {
      step: { kind: 'document', op: 'create', title: 'Open workshop' },
      takes: 1500,
      done: ({ db }) => {
        const made = db.add(documents, { title: 'Open workshop', content: PLAN, format: 'markdown', shortId: 'workshop', version: 1 });
        return { ok: true, documentId: made.id };
      },
    },
    'Then a clock for the door.\n\n',
    {
      step: { kind: 'html', op: 'create', mode: 'inline', title: 'Clock' },
      takes: 1500,
      done: ({ db }) => ({ ok: true, htmlId: db.add(pages, { title: 'Clock', content: CLOCK, kind: 'inline', shortId: 'clock', version: 1 }).id }),
    },
    'And the sign-up form is now being built on your computer.\n\n',
    {
      step: { kind: 'code', title: 'Build the sign-up form', device: 'Ana’s laptop' },
      takes: 400,
      done: ({ db }) => ({
        taskId: db.add(codeTasks, { session: 'sample-session', title: 'Build the sign-up form', computerId: 'sample-computer', projectId: 'sample-project', pulls: [] }).id,
      }),
    },
  ],
};
