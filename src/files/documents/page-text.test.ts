import { afterEach, expect, it } from 'vitest';

import { endWords, wordsAt } from '@/app-state/begun-words';

import { createPageText } from './page-text';

const place = { at: 'document 1' };
const OVER = 'tea\n\nmilk\n\nsugar';
afterEach(() => endWords(place.at));

/** The page takes what it is told, unless a letter comes first. */
function open() {
  const text = createPageText(place, OVER);
  const stop = text.start();
  return { ...text, stop, shown: () => text.content.get() };
}

it('brings the page what others write while one types, and drops no letter', () => {
  const page = open();
  page.type('tea!\n\nmilk\n\nsugar');
  page.follow('tea\n\noat milk\n\nsugar');
  expect(page.shown()).toBe('tea!\n\noat milk\n\nsugar');

  // That letter was faster, so the page has left the text aside.
  page.type('tea!!\n\nmilk\n\nsugar');
  expect(page.shown()).toBe('tea!!\n\noat milk\n\nsugar');
  expect(page.getLatest()).toBe('tea!!\n\noat milk\n\nsugar');

  // Now it has taken it. What others have written can be changed, and deleted.
  page.type('tea!!\n\noat milk, cold\n\nsugar', 'tea!!\n\noat milk\n\nsugar');
  expect(page.getLatest()).toBe('tea!!\n\noat milk, cold\n\nsugar');
  page.type('tea!!\n\nsugar');
  expect(page.getLatest()).toBe('tea!!\n\nsugar');
  page.stop();
});

it('tells the page nothing of its own words while they are on their way', () => {
  const page = open();
  page.type('tea!\n\nmilk\n\nsugar');
  expect(page.shown()).toBe(OVER);
  page.follow('tea!\n\nmilk\n\nsugar');
  page.type('tea!!\n\nmilk\n\nsugar');
  expect(page.getLatest()).toBe('tea!!\n\nmilk\n\nsugar');
  page.stop();
});

it('forgets blanks that were added at the end, as they are not saved', () => {
  const page = open();
  page.type(`${OVER}\n\n`);
  expect(page.getLatest()).toBe(`${OVER}\n\n`);
  page.stop();
  expect(wordsAt(place.at)).toBeUndefined();
});

it('lets one go back to a text that the others have changed since', () => {
  const page = open();
  page.follow('tea\n\nsugar');
  page.type(OVER, 'tea\n\nsugar');
  expect(page.getLatest()).toBe(OVER);
  page.stop();
});
