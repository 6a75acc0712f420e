import { expect, it } from 'vitest';

import { button, openApp, openSignedIn, say, service } from './app';

interface Fiber {
  type: unknown;
  stateNode: unknown;
  flags: number;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
}

declare global {
  interface Window {
    /** How many blocks of the reply each drawing has drawn. */
    drawings: number[];
  }
}

/** React tells its developer tools after every drawing what it has drawn. */
function watchDrawings() {
  const HAS_DRAWN = 1;
  const collect = (first: Fiber | null, within: Element | null, drawn: Set<Element>) => {
    const column = document.querySelector('[data-testid=reply] > div > div');
    for (let fiber = first; fiber; fiber = fiber.sibling) {
      const { stateNode: node } = fiber;
      const block = node instanceof Element && node.parentElement === column ? node : within;
      if (block && typeof fiber.type !== 'string' && fiber.flags & HAS_DRAWN) drawn.add(block);
      // Where the children are the same, nothing below was drawn.
      if (fiber.child !== fiber.alternate?.child) collect(fiber.child, block, drawn);
    }
  };
  window.drawings = [];
  Object.assign(window, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot(_renderer: number, { current }: { current: Fiber }) {
        const drawn = new Set<Element>();
        collect(current, null, drawn);
        window.drawings.push(drawn.size);
      },
      onCommitFiberUnmount() {},
    },
  });
}

it('a step of a long reply draws no more than its last two blocks', async () => {
  // Words that fade in would be drawn in between.
  const page = await openApp('/gallery?page=Prose', { reducedMotion: 'reduce' });
  await page.addInitScript(watchDrawings);
  await page.reload();
  const step = button(page, 'Step');
  const arrive = async (speed: string, steps: number) => {
    await page.getByText(speed).click();
    await step.evaluate(async (button: HTMLElement, count) => {
      for (let taken = 0; taken < count; taken += 1) {
        button.click();
        await new Promise(requestAnimationFrame);
      }
    }, steps);
  };
  await page.getByText('Long reply').click();
  await arrive('5000/s', 155);
  await page.evaluate(() => (window.drawings = []));
  await arrive('250/s', 100);

  const drawings = await page.evaluate(() => window.drawings);
  expect(drawings.filter((blocks) => blocks > 0).length).toBeGreaterThan(3);
  expect(Math.max(...drawings)).toBeLessThanOrEqual(2);
});

it('keeps the icon of a link on the line of its first word', async () => {
  const { page } = await openSignedIn({ reducedMotion: 'reduce' });
  await say(page, `echo See https://example.com/${'long/'.repeat(20)}`);
  await button(page, 'Retry').waitFor();

  const [icon, words] = await page.getByRole('link').evaluate((link) => {
    const middle = ({ top, bottom }: DOMRect) => (top + bottom) / 2;
    return [link.querySelector('[aria-hidden]')!, link.lastElementChild!].map((part) => middle(part.getClientRects()[0]!));
  });
  expect(Math.abs(icon! - words!)).toBeLessThan(8);
});

it('marks words from the margin over several paragraphs with a plain mouse, and copies them as they are read', async () => {
  const { page } = await openSignedIn({ hasTouch: false, reducedMotion: 'reduce' });
  await say(page, 'echo It stands in /Users/ana/projects/app/settings.ts:24 and [on the map](https://example.com/map), too.\n\nThen go on.');
  await button(page, 'Retry').waitFor();
  expect(await page.getByRole('link', { name: 'on the map' }).getAttribute('href')).toBe('https://example.com/map');

  const first = (await page.getByText('It stands in settings.ts:24').boundingBox())!;
  const last = (await page.getByText('Then go on.', { exact: true }).boundingBox())!;
  await page.mouse.move(4, first.y + 8);
  await page.mouse.down();
  await page.mouse.move(last.x + last.width - 1, last.y + last.height / 2, { steps: 10 });
  await page.mouse.up();
  const marked = await page.evaluate(() => getSelection()!.toString());
  expect(marked).toBe('It stands in settings.ts:24 and on the map, too.\nThen go on.');
});

it('keeps signs where they were written among words that run from the right', async () => {
  const { page } = await openSignedIn({ reducedMotion: 'reduce' });
  await say(page, 'echo שלום\n\nהקלידו `--help` או https://example.com/he/ עכשיו.');
  await button(page, 'Retry').waitFor();

  /** Where the first and the last sign of some words stand, from the left. */
  const ends = (words: string) =>
    page.evaluate((words) => {
      const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (texts.nextNode()) if (texts.currentNode.textContent === words) break;
      return [0, words.length - 1].map((sign) => {
        const range = document.createRange();
        range.setStart(texts.currentNode, sign);
        range.setEnd(texts.currentNode, sign + 1);
        return range.getBoundingClientRect().left;
      }) as [number, number];
    }, words);
  for (const words of ['--help', 'https://example.com/he/']) {
    const [first, last] = await ends(words);
    expect(first, words).toBeLessThan(last);
  }
});

it('keeps the bar of a mouse at the end of a table that is still being written', async () => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  const rows = Array.from({ length: 12 }, (_, index) => `| Row ${index} |${' a cell with several words |'.repeat(4)}`);
  await say(page, `echo | Name |${' About |'.repeat(4)}\n|${' --- |'.repeat(5)}\n${rows.join('\n')}`);
  const cell = (words: string) => page.getByText(words, { exact: true });
  await cell('Row 2').waitFor();
  await service('pace', { account, pace: 0 });
  await cell('Row 1').hover();
  const bar = page.locator('[data-scroll-bar]');
  await bar.waitFor({ state: 'attached' });

  await service('pace', { account, pace: 10 });
  await cell('Row 11').waitFor();
  const ends = await bar.evaluate((line) => [line, line.previousElementSibling!].map((each) => each.getBoundingClientRect().bottom));
  expect(ends[0]).toBeCloseTo(ends[1]!);
});
