import { expect, test } from 'vitest';

import { copyWithShape } from './copied-shape';

const cells = (...words: string[]) =>
  `<div role="row"><div></div><div>${words.map((word) => `<div role="cell"><p>${word}</p></div>`).join('')}</div></div>`;
const item = (mark: string, words: string) =>
  `<div role="listitem"><div><b style="user-select: none">${mark}</b></div><div><p>${words}</p></div></div>`;

const TABLE = `<div role="table"><div>${cells('Lisbon', 'Porto', '85 km')}<div></div>${cells('Porto', 'Braga', '55 km')}</div></div>`;
const TABLE_SHAPE =
  '<table><tr><td>Lisbon</td><td>Porto</td><td>85 km</td></tr><tr><td>Porto</td><td>Braga</td><td>55 km</td></tr></table>';
const LIST = `<div role="list">${item('3.', '20 eggs')}${item('4.', 'Spinach')}</div>`;

copyWithShape();

const wordsOf = (words: string) => [...document.querySelectorAll('p')].find((view) => view.textContent === words)!.firstChild!;

/** What lies in the selection that the browser copies. */
function copied(page: string, from: string, to: string): string {
  document.body.innerHTML = page;
  const range = document.createRange();
  range.setStart(wordsOf(from), 0);
  range.setEnd(wordsOf(to), to.length);
  getSelection()!.removeAllRanges();
  getSelection()!.addRange(range);
  window.dispatchEvent(new Event('copy'));
  const chosen = getSelection()!.getRangeAt(0);
  return chosen === range ? '' : (chosen.commonAncestorContainer as Element).innerHTML.replace(/<\/?(div|p|span)[^>]*>/g, '');
}

test.each([
  ['rows', TABLE, 'Porto', '55 km', '<table><tr><td>Porto</td><td>85 km</td></tr><tr><td>Porto</td><td>Braga</td><td>55 km</td></tr></table>'],
  ['one row', TABLE, 'Lisbon', 'Porto', '<table><tr><td>Lisbon</td><td>Porto</td></tr></table>'],
  ['a numbered list between other words', `<p>Buy</p>${LIST}<p>Cook</p>`, 'Buy', 'Cook', 'Buy<ol start="3"><li>20 eggs</li><li>Spinach</li></ol>Cook'],
  ['a list from its first words on', LIST, '20 eggs', 'Spinach', '<ol start="3"><li>20 eggs</li><li>Spinach</li></ol>'],
  ['only what a dialog shows', `<p>Below</p><dialog open>${TABLE}</dialog><p>Too</p>`, 'Below', 'Too', TABLE_SHAPE],
  ['words that were selected before a dialog opened', `<p>Below</p><dialog open>${TABLE}</dialog>`, 'Below', 'Below', ''],
  ['words without a shape', '<p>Buy</p><p>Cook</p>', 'Buy', 'Cook', ''],
])('%s can be pasted elsewhere as what they are', async (_, page, from, to, shape) => {
  expect(copied(page, from, to)).toBe(shape);
  await new Promise((done) => setTimeout(done));
  expect(getSelection()!.toString()).toContain(from);
});

test('a copied table is made of rows alone, and each row of one line', () => {
  copied(TABLE, 'Porto', '55 km');
  expect(document.querySelectorAll('td')).toHaveLength(5);
  expect(document.querySelector('table :is(div, p)')).toBeNull();
});

test.each([
  ['an item', LIST, '20 eggs', 'Spinach'],
  ['a cell', TABLE, 'Lisbon', 'Porto'],
  ['a paragraph before a list', `<p>Buy</p>${LIST}`, 'Buy', '20 eggs'],
])('a triple click on %s copies its words alone', (_, page, words, next) => {
  document.body.innerHTML = page;
  getSelection()!.setBaseAndExtent(wordsOf(words), 0, wordsOf(next).parentElement!, 0);
  window.dispatchEvent(new Event('copy'));
  expect(getSelection()!.getRangeAt(0).startContainer).toBe(wordsOf(words));
});
