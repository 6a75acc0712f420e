/*
 * Works the menu behind the plus button by touch, wheel and keys, and checks that it closes,
 * scrolls and keeps its choices. Some tests run in a window just 360 pixels high, where the menu's
 * rows don't all fit, so the position of a row's lower edge tells whether it is in sight.
 * Positions are polled because the menu moves as it opens.
 */
import { expect, it } from 'vitest';

import { button, fingers, openSignedIn, say } from './app';

it('leaves nothing over the page, however fast the plus is tapped', async () => {
  const { page } = await openSignedIn();
  const box = await button(page, 'Add photos, files and more').boundingBox();
  if (!box) throw new Error('No plus button');
  // The pauses catch the menu at different points of its opening, from not yet begun to a quarter
  // of a second in. Going through them twice also covers a menu opened right after a slow round.
  for (const wait of [0, 30, 80, 150, 250, 0, 30, 80, 150, 250]) {
    await page.touchscreen.tap(box.x + 20, box.y + 20);
    await page.waitForTimeout(wait);
    await page.touchscreen.tap(200, 120);
  }
  // A menu that came only after the last tap is still open.
  const layers = async () => {
    await page.touchscreen.tap(200, 120);
    return page.locator('dialog').count();
  };
  await expect.poll(layers, { interval: 500 }).toBe(0);
  // A layer left behind unseen would keep the message from being written and sent.
  await say(page, 'echo Still here');
  await page.getByText('Still here').first().waitFor();
});

it('picks photos once the finger that holds the plus is lifted', async () => {
  const { page } = await openSignedIn();
  // A trial click waits until the button could be pressed but doesn't press it, so the box is
  // measured once the button stands still.
  await button(page, 'Add photos, files and more').click({ trial: true });
  const box = await button(page, 'Add photos, files and more').boundingBox();
  if (!box) throw new Error('No plus button');
  const touch = await fingers(page);
  // The wait is set up before the touch, as the picker may open the moment the finger is lifted.
  const picker = page.waitForEvent('filechooser');
  await touch('touchStart', [box.x + 20, box.y + 20]);
  await page.waitForTimeout(500);
  await touch('touchEnd');
  await (await picker).setFiles({ name: 'pier.txt', mimeType: 'text/plain', buffer: Buffer.from('Ahoy') });
  await page.locator('input[type=file]').waitFor({ state: 'detached' });
});

it('keeps the chosen model and how hard it thinks', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Add photos, files and more').tap();
  await button(page, 'Model, Auto').tap();
  await page.getByRole('searchbox', { name: 'Search models' }).fill('grand');
  await button(page, 'Ember Grand').tap();
  const slider = page.getByRole('slider', { name: 'Thinking' });
  await slider.press('ArrowRight');
  await slider.press('ArrowRight');
  await expect.poll(() => slider.getAttribute('aria-valuetext')).toBe('Max');
  // The choice must have been stored before the reload further down, or there would be nothing to
  // restore.
  await expect.poll(() => page.evaluate(() => Object.values(localStorage))).toContain('max');

  // A page reports its sockets as they are opened, so the listener has to be there before the
  // reload. The promise settles with the first frame that sends a message.
  const sent = new Promise<string>((resolve) =>
    page.on('websocket', (socket) =>
      socket.on('framesent', ({ payload }) => {
        if (String(payload).includes('messages:sendUserMessage')) resolve(String(payload));
      }),
    ),
  );
  await page.reload();
  await button(page, 'Add photos, files and more').tap();
  await button(page, 'Model, Ember Grand').waitFor();
  await page.keyboard.press('Escape');
  await say(page, 'Hello');
  // The pattern also asks for the order of the two fields, effort before model.
  expect(await sent).toMatch(/"effort":"max".*"model":"kiln\/ember-grand"/);
});

it('shows the first model below the search bar, however early the models are opened', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Add photos, files and more').tap();
  // Brings the row into view, as a browser does with what gets the focus.
  await button(page, 'Model, Auto').tap();
  await button(page, 'Ember Grand').waitFor();
  const search = page.getByText('Search models', { exact: true });
  const top = async (view: typeof search) => (await view.boundingBox())?.y ?? 0;
  // A view without a box counts as 0, so while neither is laid out the difference is 0 and the
  // poll goes on.
  await expect.poll(async () => (await top(button(page, 'Auto'))) - (await top(search))).toBeGreaterThan(30);
});

it('scrolls its rows where the window is too low for them', async () => {
  const { page } = await openSignedIn({ viewport: { width: 740, height: 360 } });
  await button(page, 'Add photos, files and more').tap();
  const model = button(page, 'Model, Auto');
  const foot = async () => {
    const box = await model.boundingBox();
    // A row without a box counts as infinitely low, so a missing row can't pass for one in sight.
    return box ? box.y + box.height : Infinity;
  };
  await expect.poll(foot).toBeGreaterThan(360);
  // The wheel turns whatever lies under the pointer, so that has to be over the menu first.
  await page.mouse.move(100, 200);
  // Scrolls a little further at each poll, as a turn that comes too early may do nothing.
  const turned = async () => {
    await page.mouse.wheel(0, 400);
    return foot();
  };
  // What comes takes no touch until it stands.
  await expect.poll(turned).toBeLessThan(360);
  await model.tap();
  await button(page, 'Ember Grand').waitFor();
});

it('unfolds the computers in sight where the window is too low for them', async () => {
  const { page } = await openSignedIn({ viewport: { width: 740, height: 360 } });
  await button(page, 'Add photos, files and more').tap();
  await button(page, 'Computer').tap();
  const last = button(page, 'Cloud computer');
  const foot = async () => {
    const box = await last.boundingBox();
    return box ? box.y + box.height : Infinity;
  };
  // Nothing is scrolled here by the test: unfolding alone must bring the last computer above the
  // lower edge at 360.
  await expect.poll(foot).toBeLessThan(360);
});
