import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, openSignedIn, say } from './app';

/** Sites that hold media are answered here: nothing leaves the machine. */
async function answerSites(page: Page) {
  await page.route(/^https:/, (route) => {
    if (!route.request().url().includes('oembed')) return route.fulfill({ contentType: 'text/html', body: 'A player' });
    return route.fulfill({ json: { title: 'A film elsewhere' }, headers: { 'access-control-allow-origin': '*' } });
  });
}

/** The one film that plays: where it is, and a mark that only this very page has. */
async function film(page: Page) {
  const frame = page.frames().find((each) => each.url() === 'about:srcdoc');
  return frame?.evaluate(() => {
    const video = document.querySelector('video');
    video!.dataset.mark ??= String(Math.random());
    return { at: video!.currentTime, mark: video!.dataset.mark };
  });
}

test('one medium plays at a time, and more words don’t disturb it', async () => {
  const { page } = await openSignedIn();
  await answerSites(page);
  await say(page, 'show media');
  await button(page, 'Play A boat at dusk').click();
  await expect.poll(async () => (await film(page))?.at ?? 0).toBeGreaterThan(0.5);
  const before = await film(page);
  await page.getByText('time to press something').waitFor();
  expect((await film(page))?.mark).toBe(before?.mark);

  // On the whole screen it goes on from where it was, in the only player there is.
  await expect.poll(async () => (await film(page))?.at ?? 0).toBeGreaterThan(5);
  await button(page, 'Open the player').click();
  await expect.poll(async () => (await film(page))?.at ?? 0).toBeGreaterThan(3);
  expect(await page.locator('iframe').count()).toBe(1);
  // A film that stands upright has the whole height there.
  expect((await page.locator('iframe').boundingBox())?.height).toBeCloseTo((390 * 4) / 3, -1);
  await button(page, 'Close').click();

  await button(page, 'Play Slow melody').click();
  await button(page, 'Pause Slow melody').waitFor();
  expect(await page.locator('iframe').count()).toBe(0);
  const position = page.getByRole('slider', { name: 'Position' }).first();
  await position.focus();
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => position.getAttribute('aria-valuetext')).toMatch(/^0:1\d of 0:40$/);
});

/** Counts what React draws anew outside of a sound file's card. */
function watchDrawing() {
  interface Fiber {
    flags: number;
    tag: number;
    child: Fiber | null;
    sibling: Fiber | null;
    alternate: Fiber | null;
    stateNode: unknown;
  }
  const seen = { within: 0, outside: 0 };
  const elementOf = (fiber: Fiber | null): Element | null =>
    fiber && (fiber.stateNode instanceof Element ? fiber.stateNode : elementOf(fiber.child));
  const look = (now: Fiber, before: Fiber | null) => {
    // Function components that did their work; what is below them was drawn for their sake.
    if ([0, 11, 14, 15].includes(now.tag) && now.flags & 1) {
      const isCard = elementOf(now)?.querySelectorAll('[role="slider"]').length === 1;
      seen[isCard ? 'within' : 'outside'] += 1;
    } else if (now.child !== before?.child) {
      for (let child = now.child; child; child = child.sibling) if (child.alternate) look(child, child.alternate);
    }
  };
  const nothing = () => {};
  Object.assign(window, {
    seen,
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      renderers: new Map(),
      inject: () => 1,
      checkDCE: nothing,
      onCommitFiberUnmount: nothing,
      onPostCommitFiberRoot: nothing,
      onCommitFiberRoot: (_: number, { current }: { current: Fiber }) => look(current, current.alternate),
    },
  });
}

test('a sound file that plays draws its own card anew, and nothing else', async () => {
  const { page } = await openSignedIn();
  await answerSites(page);
  await page.addInitScript(watchDrawing);
  await page.reload();
  await say(page, 'show media');
  await page.getByText('time to press something').waitFor();
  await button(page, 'Play Slow melody').click();
  const position = page.getByRole('slider', { name: 'Position' }).first();
  const secondsPlayed = async () => Number(/^0:(\d+) of/.exec((await position.getAttribute('aria-valuetext')) ?? '')?.[1]);
  await expect.poll(secondsPlayed).toBeGreaterThanOrEqual(3);
  const drawn = () => page.evaluate(() => ({ ...(window as unknown as { seen: { within: number; outside: number } }).seen }));
  const before = await drawn();
  await expect.poll(secondsPlayed).toBeGreaterThanOrEqual(6);
  const after = await drawn();
  expect(after.within - before.within).toBeGreaterThan(3);
  expect(after.outside).toBe(before.outside);
});

test('a film that can’t be played becomes a file to open elsewhere', async () => {
  const { page } = await openSignedIn();
  await answerSites(page);
  await say(page, 'show media');
  await button(page, 'Play broken.mp4').click();
  await page.getByRole('button', { name: /^broken\.mp4, Video/ }).waitFor();
});

test('a painted picture takes the place of what stood for it, and its shape', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show painting');
  const cover = page.getByRole('progressbar', { name: 'Painting an image' });
  const square = await cover.boundingBox();
  expect(square?.width).toBeCloseTo(square?.height ?? 0, 0);
  const pictures = page.getByLabel('A wide valley');
  await expect.poll(() => pictures.count()).toBe(2);
  await cover.waitFor({ state: 'detached' });
  await expect
    .poll(async () => {
      const { width = 0, height = 1 } = (await pictures.first().boundingBox()) ?? {};
      return Math.round((100 * width) / height);
    })
    .toBe(178);
});
