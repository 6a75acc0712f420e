/*
 * Provides two replies about documents. One writes a guide, a code file and a drawing step by step
 * and edits the guide in between; the other creates a very long document with its history in one
 * go. The texts are constants or built by a loop, and `longDocument` writes through the context it
 * is given, so its rows exist only once the step's `done` has been called.
 */
import type { MutationContext } from '../backend/functions';
import { documents } from '../chat/artifacts';
import { editsLast, revise, writesDocument } from '../chat/making';
import type { Reply } from '../chat/reply';

/**
 * Backticks and backslashes are escaped because this is a template string: `\\frac` reaches the
 * document as `\frac`. The later edit searches for "ten tables" and "by the door", and `replace`
 * changes nothing when its words are missing, so rewording either one here silently loses that
 * edit. The current in the text fits the formula: 60 / 230 is about 0.26.
 */
const GUIDE = `# Running an open workshop

People bring a thing that is *broken*, and leave with one that works, or with the **reason** why it doesn't. This guide is for whoever holds the key.

## Before the day

- [x] Ask the hall for ten tables and \`2\` long leads
- [ ] Print the cards: one colour a table
- [ ] Borrow a second soldering iron
  - the small one, with the thin tip
  - and its stand

Somebody always asks how much it costs. It costs **nothing**; there is a tin by the door.[^1]

## The tables

| Table | What is mended there | Who |
| :--- | --- | ---: |
| Green | Clothes and bags | Ines, Tom |
| Blue | Lamps, kettles, radios | Ravi |
| Red | Bicycles | Ana |

## A lamp that stays dark

1. Pull the plug. Then look at it.
2. Try another bulb.
3. Measure the lead: a good one has less than 1 Ω.

> Nobody has ever been hurt by a lamp whose plug lay on the table.
> Lay it where you can see it.

What the bulb draws is easily told:

$$
I_{max} = \\frac{P}{U}
$$

so that a bulb of 60 W takes $I_b = 0.26$ A at 230 V.

\`\`\`python
def current(power, voltage=230):
    """What a lamp draws, in ampere."""
    return power / voltage
\`\`\`

***

### What to write down

Write the thing, its fault, and what mended it. See the [list of last year](https://example.com/repairs_2025) for how short that may be.

<details>
<summary>Why on paper?</summary>

Because the hall has no signal.

</details>

[^1]: Last year it held 212 euros and a button.
`;

/**
 * The doubled backslash in `split` puts `\n` into the file as two characters; a single one would
 * break the line inside the quotes. In the file, `Math.max` keeps the share of an empty list at 0
 * instead of dividing by zero.
 */
const CODE = `import { readFile } from 'node:fs/promises';

export interface Repair {
  thing: string;
  fault: string;
  mended: boolean;
}

/** Reads the cards of one day. */
export async function readRepairs(path: string): Promise<Repair[]> {
  const text = await readFile(path, 'utf8');
  return text
    .split('\\n')
    .filter((line) => line.trim() !== '')
    .map((line) => {
      const [thing = '', fault = '', state = ''] = line.split(';');
      return { thing, fault, mended: state === 'yes' };
    });
}

export const share = (repairs: readonly Repair[]) =>
  repairs.filter(({ mended }) => mended).length / Math.max(repairs.length, 1);
`;

/**
 * The background leaves a margin of 10 on each side: 10 + 300 of 320 across, and 10 + 180 of 200
 * down.
 */
const SIGN = `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="200">
  <style>.ink { fill: #2f6f5e } .light { fill: #f4d58d }</style>
  <rect class="light" x="10" y="10" width="300" height="180" rx="24"/>
  <circle class="ink" cx="110" cy="100" r="46"/>
  <rect class="ink" x="150" y="86" width="110" height="28" rx="14"/>
  <circle class="light" cx="110" cy="100" r="20"/>
</svg>
`;

/**
 * The edit stands right after the guide and before the code files, while the guide is still the
 * document written last.
 */
export const document: Reply = {
  about: 'A long document, a code file and a drawing, written while one looks on; the document is then edited',
  title: 'A guide for the workshop',
  thought: 'They need something to hand over to the next person.',
  parts: [
    'I’ll write it down so that anybody can hold the key.\n\n',
    writesDocument({ title: 'Running an open workshop', content: GUIDE, takes: 6000 }),
    'The tin needs a better place.\n\n',
    editsLast('document', 2, (text) => text.replace('by the door', 'on the first table').replace('ten tables', 'twelve tables')),
    'And what reads the cards afterwards:\n\n',
    writesDocument({ title: 'Repairs', fileName: 'repairs.ts', language: 'typescript', format: 'code', content: CODE, takes: 3000 }),
    writesDocument({ title: 'Sign', fileName: 'sign.svg', language: 'svg', format: 'code', content: SIGN, takes: 1000 }),
    'The sign goes on the door.',
  ],
};

/** A document that is there already, with versions of both writers. */
function longDocument(ctx: MutationContext) {
  // The year wraps after 90 chapters: chapter 1 has a radio from 1901, chapter 95 one from 1905.
  const chapter = (number: number) =>
    `## Chapter ${number}\n\nDay ${number} began like the others: with *rain*, and with somebody who had **lost a screw**. By noon the table was full, and nobody could say any more which lamp was whose.\n\n- a kettle that sang\n- a radio from ${1900 + (number % 90)}\n\nIn the evening card ${number} went into the box.\n\n`;
  let text = '# The book of repairs\n\nEvery day of the workshop, as it was.\n\n';
  // The length is checked before a chapter is added, so the text ends with a whole chapter and at
  // 600,000 characters or slightly more.
  for (let number = 1; text.length < 600_000; number += 1) text += chapter(number);
  // Version 1 is only the heading; the four revisions below bring the count to five.
  const { id } = ctx.db.add(documents, { createdAt: Date.now(), title: 'The book of repairs', content: '# The book of repairs\n', format: 'markdown', shortId: '', version: 1 });
  const thing = { documentId: id };
  revise(ctx, thing, '# The book of repairs\n\nEvery day of the workshop.\n', { by: 'assistant', how: 'edited' });
  // The writers take turns from here on. Two edits by the person in a row could fold into one
  // version, and the count would fall short.
  revise(ctx, thing, '# The book of repairs\n\nEvery day of the workshop, as it was.\n', { by: 'user', how: 'edited' });
  revise(ctx, thing, text, { by: 'assistant', how: 'rewritten' });
  // With a string to search for, `replace` changes only the first match. The kettle in chapter 1
  // whistles and the others still sing, so the last two versions differ by one word in a very long
  // text.
  revise(ctx, thing, text.replace('a kettle that sang', 'a kettle that whistled'), { by: 'user', how: 'edited' });
  return thing;
}

/**
 * `done` is a function here because it needs the context to create the rows. The returned
 * `documentId` is spread into the step's result, next to `ok`.
 */
export const longBook: Reply = {
  about: 'A document of 600,000 characters with five versions',
  title: 'The book of repairs',
  parts: [{ step: { kind: 'document', op: 'create', title: 'The book of repairs' }, takes: 300, done: (ctx) => ({ ok: true, ...longDocument(ctx) }) }, 'That is all of it.'],
};
