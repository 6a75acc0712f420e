const SIZE = 50_000;

/** Lines made one by one until they fill 50 KB. */
function filled(start: string, line: (number: number) => string): string {
  let text = start;
  for (let number = 1; text.length < SIZE; number++) text += line(number);
  return text.slice(0, SIZE);
}

const section = (number: number) => `## ${number}. How the pieces fit

The **build** reads its settings first, then walks every folder once. A folder without a \`package.json\` is skipped, and
one that fails stops the run; see [the notes](https://example.com/notes/${number}) for the reasons. *Nothing* is written
until all of them have passed, so a half-finished run leaves no traces.

1. **Install** the tools with \`npm install\`, and wait for the last line.
2. **Open** the settings:
   - set \`cache\` to a folder with room
   - leave ~~the old~~ names alone

   \`\`\`json
   { "cache": "/tmp/build", "workers": ${number} }
   \`\`\`
3. Run it once.

| Folder | Files | Time |
| --- | ---: | :---: |
| core | ${number * 12} | 0.${number} s |
| **web** | 144 | 1.2 s |

> A first run takes longer, as the cache is empty.

\`\`\`ts
export function add(a: number, b: number): number {
  // Both are whole numbers.
  return a + b;
}
\`\`\`

- [x] settings read
- [ ] folders walked

`;

export const mixedAnswer = filled('', section);

export const longBlocks = {
  'one list': filled('', (number) => `- item ${number} with **bold** words and \`code\`\n`),
  'a list in a list': filled('1. All of them:\n', (number) => `   - item ${number} with **bold** words\n`),
  'one table': filled('| Name | Value |\n| --- | ---: |\n', (number) => `| row ${number} | **${number * 7}** |\n`),
  'one code block': filled('```ts\n', (number) => `const value${number} = compute(${number});\n`),
  'code in a list': filled(
    '1. Write this:\n\n   ```ts\n',
    (number) => `   const value${number} = compute(${number});\n`,
  ),
};
