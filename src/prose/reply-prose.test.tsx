/*
 * Draws whole replies and checks what stands on screen while they stream, once they are done and
 * after they were stopped. Timers, frames and the performance clock are faked for each test, so
 * fades and delayed drawings move on only when a test advances the time. Most tests go through
 * `reply`, which keeps one id, so that drawing again grows the same text instead of starting
 * another.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { imageViewer, useDrawsPictures } from '@/media/picture-viewer';

import { ProseFilesContext, type ProseFiles } from './prose-files';
import { Prose } from './reply-prose';

beforeEach(() => {
  // `performance` belongs in the list because ProseText passes its time to the fade while timeouts
  // and frames cause the next drawing; the two must advance together.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * A live reply also reveals its words; a finished one does neither.
 */
const reply = (text: string, live = false) => <Prose id="reply" text={text} live={live} reveal={live} />;
const column = (container: HTMLElement) => container.firstElementChild as HTMLElement;
/**
 * Runs within `act`, so that the state changes made by timers and frames are drawn before the test
 * looks.
 */
const landed = () => act(() => vi.advanceTimersByTimeAsync(1000));

/**
 * Seven blocks of different kinds, so that growing passes through a heading, inline marks, a
 * nested list, a table, a quote, a fence and a plain end.
 */
const MIXED = `# Title

A **bold** word and \`code\`.

1. one
2. two
   - nested

| a | b |
|---|---|
| 1 | 2 |

> quoted

\`\`\`ts
const x = 1;
\`\`\`

The end.`;

test('finished blocks stay the same nodes while a reply grows, and look as if they had never streamed', async () => {
  const { container, rerender } = render(reply('', true));
  const finished = new Map<number, Element[]>();
  // Steps of seven characters also stop inside marks: the text at 7 is "# Title", and at 14 it
  // ends in "A **b", with the bold still open.
  for (let length = 0; length < MIXED.length; length += 7) {
    rerender(reply(MIXED.slice(0, length), true));
    await landed();
    const blocks = [...column(container).children];
    for (const [index, nodes] of finished) expect([...blocks[index]!.querySelectorAll('*')]).toEqual(nodes);
    // The last two blocks may still change and are not recorded. Of seven blocks that leaves five,
    // just enough for the check after the loop.
    blocks.slice(0, -2).forEach((block, index) => finished.set(index, [...block.querySelectorAll('*')]));
  }
  expect(finished.size).toBeGreaterThan(4);
  rerender(reply(MIXED));
  await landed();
  const streamed = container.innerHTML;
  // Another id is another key, so this text is mounted afresh and its markup can be compared with
  // the streamed one.
  rerender(<Prose id="another" text={MIXED} live={false} reveal={false} />);
  expect(container.innerHTML).toBe(streamed);
});

test('new words come up one after the other, and words there from the start do not', async () => {
  const long = 'These are more than a dozen words that were there when the reply came on screen.';
  const { container, rerender } = render(reply(long, true));
  // A run without an opacity of its own counts as opaque. An opacity of "0" is a string with
  // content, so it stays 0 and counts as faint.
  const faint = () => [...container.querySelectorAll('span')].filter((run) => Number(run.style.opacity || 1) < 1);
  expect(faint()).toEqual([]);
  rerender(reply(`${long} And`, true));
  // Gives "And" a head start of 70 ms in its fade over the words that come next.
  vi.advanceTimersByTime(70);
  rerender(reply(`${long} And here come some more`, true));
  const opacities = faint().map((run) => Number(run.style.opacity));
  expect(opacities.length).toBeGreaterThan(1);
  // Sorted from most to least opaque, the list must not change: no word may be ahead of one that
  // stands before it.
  expect(opacities).toEqual([...opacities].sort((a, b) => b - a));
  expect(faint()[0]?.textContent).toMatch(/^And/);
  await landed();
  expect(faint()).toEqual([]);
  expect(container.textContent).toBe(`${long} And here come some more`);
});

test('a link whose definition comes last is resolved when the reply is done', () => {
  const text = 'See [the page][1] now.\n\nMore.';
  const { rerender } = render(reply(text, true));
  expect(screen.queryByRole('link')).toBeNull();
  // No longer live, the text is read as a whole, and its definitions reach the blocks as a prop,
  // so the first paragraph is drawn with its link.
  rerender(reply(`${text}\n\n[1]: https://example.com/page`));
  expect(screen.getByRole('link').textContent).toContain('the page');
});

test('files are chips that open, and unknown names are handed over after the drawing', () => {
  const files = {
    find: (target) => (target === '#file' ? { path: '/a/plan.md', label: 'plan.md' } : undefined),
    check: vi.fn(),
    open: vi.fn(),
  } satisfies ProseFiles;
  render(
    <ProseFilesContext value={files}>
      {reply('See [the plan](#file) 📄 today, `make` and [this](https://example.com).')}
    </ProseFilesContext>,
  );
  fireEvent.click(screen.getByRole('link', { name: '/a/plan.md' }));
  expect(files.open).toHaveBeenCalledWith(expect.objectContaining({ path: '/a/plan.md' }));
  // Only the code span is handed over: `find` knows "#file", and the web address is not reported
  // as a file name.
  expect(files.check).toHaveBeenCalledExactlyOnceWith(['make']);
});

test('a full stop stays beside the chip that it follows, and is there once', () => {
  const files = { find: () => ({ path: '/a/plan.md', label: 'plan.md' }), check: vi.fn(), open: vi.fn() } satisfies ProseFiles;
  const { container } = render(<ProseFilesContext value={files}>{reply('In [it](#file). Then [it](#file) too.')}</ProseFilesContext>);
  expect(container.textContent).toBe('In plan.md. Then plan.md too.');
  // The parent of the chip's inline box must hold the chip and its full stop and nothing more,
  // which keeps the two together when the line wraps.
  expect(screen.getAllByRole('link')[0]!.closest('[data-inline]')!.parentElement!.textContent).toBe('plan.md.');
});

// A row with one text expects it back unchanged: its brackets, stars and bars are plain
// characters, not marks that were cut off.
test.each([
  ['It is **very imp', 'It is very imp'],
  ['See [the page](https://exam', 'See the page'],
  ['See ![a picture](https://exam', 'See '],
  ['The list is [1, 2, 3]'],
  ['The interval [0, 1) is half-open'],
  ['Fill in [your name'],
  ['The square is x**2'],
  ['| Tides | Height'],
  ['if a <b and'],
  ['One\n\n- ', 'One'],
  ['42'],
])('%j is all that a stopped reply says, without half written marks', (text, shown = text) => {
  const { container } = render(<Prose id="reply" text={text} live={false} cutOff reveal={false} />);
  expect(container.textContent).toBe(shown);
});

test('blocks that draw nothing leave no gap', () => {
  // The comment and the empty element must get no view of their own, since each view would bring
  // its gap along.
  const { container } = render(reply('One\n\n<!-- unseen -->\n\n<div align="center"></div>\n\nTwo'));
  expect(column(container).children).toHaveLength(2);
});

test('a picture that fails says so, and is loaded again', () => {
  // The line break between the pictures counts as blank, so the paragraph still holds only
  // pictures and is drawn as a column.
  const { container } = render(reply('![A cat](https://a.example/a.png)\n![](https://a.example/b.png)'));
  fireEvent.error(container.querySelector('img')!);
  expect(container.querySelectorAll('img')).toHaveLength(1);
  expect(container.textContent).toBe('Couldn’t load the picture “A cat”.Try again');
  fireEvent.click(screen.getByText('Try again'));
  expect(container.querySelectorAll('img')).toHaveLength(2);
  expect(container.textContent).toBe('');
});

test('a picture among words is a link that opens it', () => {
  const Host = () => {
    useDrawsPictures();
    return reply('Look ![](https://example.com/a.png) here');
  };
  render(<Host />);
  // With words beside it the picture is part of the text, so it is found by its link role.
  fireEvent.click(screen.getByRole('link'));
  expect(imageViewer.get()?.images).toEqual([{ url: 'https://example.com/a.png', caption: undefined }]);
});

test('the letter that stands in for a site’s icon turns no line around', () => {
  const { container } = render(reply('[ויקיפדיה](https://he.wikipedia.org) היא אנציקלופדיה'));
  // With `dir=auto` the first letter of strong direction decides for the line, so a Latin letter
  // ahead of the Hebrew would turn it left to right. Parts with their own direction do not count
  // and are removed before the check.
  const line = container.querySelector('[dir=auto]')!;
  // Browsers pass over what has a direction of its own.
  for (const part of line.querySelectorAll('[dir]')) part.remove();
  expect(line.textContent).not.toMatch(/[a-z]/i);
  expect(line.textContent).toContain('ויקיפדיה');
});
