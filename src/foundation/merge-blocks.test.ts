import { expect, it } from 'vitest';

import { bothBlocks, hasNews, mergeBlocks } from './merge-blocks';

const lines = (...blocks: string[]) => blocks.join('\n\n');
const OVER = lines('# Plan', 'Bring tea.', '- cups\n- spoons\n- milk', '```\na\n\nb\n```', 'Come early.');

it.each([
  ['changes of neighbours', OVER.replace('tea', 'green tea'), OVER.replace('- cups', '- ten cups'), OVER.replace('tea', 'green tea').replace('- cups', '- ten cups')],
  ['items of one list', OVER.replace('spoons', 'forks'), OVER.replace('milk', 'milk\n- sugar'), OVER.replace('spoons', 'forks').replace('milk', 'milk\n- sugar')],
  ['what both have added in one place', `${OVER}\n\nMine.`, `${OVER}\n\nTheirs.`, `${OVER}\n\nTheirs.\n\nMine.`],
  ['a block that one deleted and the other wrote on', OVER.replace('Bring tea.\n\n', ''), OVER.replace('tea', 'tea, too'), OVER.replace('tea', 'tea, too')],
  ['the same change of both, and one more', OVER.replace('tea', 'milk'), OVER.replace('tea', 'milk').replace('early', 'late'), OVER.replace('tea', 'milk').replace('early', 'late')],
  ['what both have changed in one block', OVER.replace('Come', 'Do come'), OVER.replace('early.', 'early. All of you.'), OVER.replace('Come early.', 'Do come early. All of you.')],
  ['a block before another one than it was written for', OVER.replace('# Plan\n\n', '# Plan\nSoon.\n\n'), OVER.replace('# Plan', 'The plan.'), OVER.replace('# Plan', 'The plan.\n\nSoon.')],
  ['lines that both have added to one block', `${OVER}\nMine, too.`, `${OVER}\nTheirs, too.`, `${OVER}\nTheirs, too.\nMine, too.`],
  ['what was written in a block that the other has moved', OVER.replace('tea', 'green tea'), `${OVER.replace('Bring tea.\n\n', '')}\n\nBring tea.`, `${OVER.replace('Bring tea.\n\n', '')}\n\nBring green tea.`],
  ['a line with the words of a longer one', `${OVER}\nNo milk.`, `${OVER}\nNo cold milk.`, `${OVER}\nNo cold milk.\nNo milk.`],
])('keeps %s', (_, mine, theirs, text) => expect(mergeBlocks(OVER, mine, theirs)).toMatchObject({ text, clashes: [] }));

it.each([
  ['what was written in a line that the other has moved', 'a\nb, too\nc', 'a\nc\nb', 'a\nc\nb, too'],
  ['a line that was moved while the other wrote in it', 'c\na\nb', 'a\nb\nc, too', 'c, too\na\nb'],
])('keeps %s', (_, mine, theirs, text) => expect(mergeBlocks('a\nb\nc', mine, theirs)).toMatchObject({ text, clashes: [] }));

it('puts the words of both into one place only where no other text can keep them', () => {
  expect(mergeBlocks('Bring tea', 'Bring tea here', 'Bring tea there')).toMatchObject({ text: 'Bring tea here', clashes: [{ mine: 'Bring tea here', theirs: 'Bring tea there' }] });
  expect(mergeBlocks('Bring tea', 'Bring tea here', 'Bring tea there', bothBlocks)).toMatchObject({ text: 'Bring tea there here', clashes: [] });
});

it('tells of a block that both have changed, and of no other', () => {
  const [mine, theirs] = [OVER.replace('b\n', 'mine\n'), OVER.replace('b\n', 'theirs\n').replace('early', 'late')];
  const clashes = [{ mine: '```\na\n\nmine\n```', theirs: '```\na\n\ntheirs\n```' }];
  expect(mergeBlocks(OVER, mine, theirs)).toMatchObject({ text: mine.replace('early', 'late'), clashes });
  const both = `${clashes[0]!.theirs}\n\n${clashes[0]!.mine}`;
  expect(mergeBlocks(OVER, mine, theirs, bothBlocks).text).toContain(both);
});

/** The same numbers for the same seed, each below `count`. */
function createRandom(seed: number) {
  let state = seed + 1;
  return (count: number) => {
    state = (Math.imul(state, 48271) >>> 0) % 0x7fffffff;
    return state % count;
  };
}

/** Blocks of every kind, which may stand there again and again. */
const SOME = ['# One', '## Two', 'tea', 'milk\nand sugar', 'one two three four five six', '- a\n- b', '- a\n  - c\n\n  d', '1. x', '```js\na;\n\nb;\n```', '| a |\n|---|\n| b |', '> said'];

it('loses nothing of either', () => {
  for (let seed = 0; seed < 3000; seed++) {
    const random = createRandom(seed);
    const old = Array.from({ length: random(8) }, () => SOME[random(SOME.length)]!);
    const edit = (by: string) =>
      old
        .flatMap((block, place) => {
          const way = random(9);
          const own = `${by}${place}`;
          return way === 0 ? [] : way === 1 ? [block.replace(/$/m, ` ${own}`)] : way === 2 ? [own, block] : way === 3 ? [block, `- ${own}`, own] : way === 4 ? [block.replace(/(?<=\w) /, ` ${own} `)] : way === 5 ? [block.replace(/(?<=\w) /, `\n\n${own} `)] : [block];
        })
        .join(random(6) ? '\n\n' : '\n\n\n') + ['', '\n', `${seed % 2 ? '\n' : '\n\n'}${by}`][random(3)]!;
    const [over, mine, theirs] = [old.join('\n\n'), edit('M'), edit('T')];
    const say = `${seed}: ${JSON.stringify({ over, mine, theirs })}`;

    expect(mergeBlocks(over, mine, over).text, say).toBe(mine);
    expect(mergeBlocks(over, over, theirs).text, say).toBe(theirs);
    const { text, clashes } = mergeBlocks(over, mine, theirs);
    const own = (words: string) => words.match(/[MT]\d*\b/g) ?? [];
    expect(own(mine).length > 0 && hasNews(over, mine, theirs), say).toBe(false);
    const kept = own([text, ...clashes.map((clash) => clash.theirs)].join('\n'));
    expect(kept, say).toEqual(expect.arrayContaining([...own(mine), ...own(theirs)]));
    expect(own(text), say).toEqual(expect.arrayContaining(own(mine)));
    // Whoever looks again finds their own words there, and has nothing to write but perhaps some room.
    const blocks = (each: string) => each.trim().split(/\n\s*\n/);
    const again = (each: string, now: string) => blocks(mergeBlocks(hasNews(over, each, now) ? each : over, each, now, bothBlocks).text);
    expect(again(mine, text), say).toEqual(blocks(text));
    const both = mergeBlocks(over, mine, theirs, bothBlocks).text;
    for (const each of [mine, theirs]) expect(again(each, both), say).toEqual(blocks(both));
  }
});
