import { expect, it, test, vi } from 'vitest';

import { growthOf } from '../../tests/growth';
import { EXITS, withExits } from './leaving-scripts';

test.each([
  ['<script>window.location = next</script>', '<script>korvuExit = next</script>'],
  ['<script>location.href="a"; top.location.href = b</script>', '<script>korvuExit.href="a"; korvuExit.href = b</script>'],
  ['<b onclick="location.replace(&quot;https://a.example&quot;)">', '<b onclick="korvuExit.replace(&quot;https://a.example&quot;)">'],
  ["<script>location = 'https://a.example'</script>", "<script>korvuExit = 'https://a.example'</script>"],
  ["<script>location.hash = '/about'; window.location.hash = a</script>", "<script>korvuExit.hash = '/about'; korvuExit.hash = a</script>"],
  // What is only read, words of the script's own, and what the page says.
  ["<script>if (location.href == a) location.reload()</script>"],
  ["<script>let location = 'Bergen'; location = location.replace('e', 'ä'); trip.location = 'https://a.example'</script>"],
  ['<p>Write location.href = "a"</p>'],
])('%s', (page, expected = page) => expect(withExits(page)).toBe(expected));

it('reads scripts without an end at once', () => {
  for (const begun of ['<script>', '<script ']) expect(growthOf((times) => withExits(begun.repeat(times)), 1000)).toBeLessThan(1.5);
});

it('hands over what a script would leave for, and stays', () => {
  const say = vi.spyOn(window.parent, 'postMessage').mockImplementation(() => {});
  window.eval(EXITS);
  window.eval("korvuExit = 'https://a.example/1'; korvuExit.href = '//a.example/2'; korvuExit.assign('other.html')");
  expect(window.open('mailto:ana@a.example')).toBeNull();
  window.eval("korvuExit.href = '#part'");
  expect(say.mock.calls.map(([{ href }]) => href)).toEqual(['https://a.example/1', 'https://a.example/2', 'mailto:ana@a.example']);
  expect(location.hash).toBe('#part');
  window.eval("korvuExit.hash = '/about'");
  expect(location.hash).toBe('#/about');
});
