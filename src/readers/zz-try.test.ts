/*
 * Builds large, highly repetitive inputs for the readers, runs each through readFile and
 * contentMarkdown, and prints how long it took. While a case runs, a timer that keeps renewing
 * itself measures the longest stretch in which nothing else got its turn. Nothing is asserted: a
 * slow case shows as "!!" in the output, and an error is printed as that case's result. The cases
 * are functions, so an input of many megabytes is built when its turn comes and not before.
 */
import { it } from 'vitest';
import { zipSync } from 'fflate';
import { readFile } from './formats';
import { contentMarkdown } from './content-markdown';
const M = 12_000_000;
/**
 * `n` is the length of the result in characters, not the number of repeats, and the result never
 * exceeds it: the 7 characters of "<style>" go 1,714,285 times into 12,000,000 and give
 * 11,999,995.
 */
const fill = (s: string, n = M) => s.repeat(Math.floor(n / s.length));
/**
 * One byte per character, so the lengths given to `fill` are also sizes in bytes.
 */
const enc = (s: string) => Buffer.from(s, 'latin1');
/**
 * `extra` must end with its own line break. The one after it then makes the blank line that parts
 * head from body.
 */
const mail = (body: string, type = 'text/html', extra='') => `From: a\nContent-Type: ${type}\n${extra}\n${body}`;
const book = (chapter: string, times = 1) => {
  const files: any = {
    'META-INF/container.xml': Buffer.from('<container><rootfiles><rootfile full-path="c.opf"/></rootfiles></container>'),
    'c.opf': Buffer.from(`<package><manifest>${Array.from({length:times},(_, i)=>`<item id="a${i}" href="a${i}.xhtml" media-type="application/xhtml+xml"/>`).join('')}</manifest><spine>${Array.from({length:times},(_, i)=>`<itemref idref="a${i}"/>`).join('')}</spine></package>`),
  };
  // Each chapter is a member of its own with the same text, so `times` multiplies what has to be
  // unpacked: 2 chapters of 47,000,000 blanks come to 94 million bytes.
  for (let i = 0; i < times; i++) files[`a${i}.xhtml`] = Buffer.from(chapter);
  return zipSync(files, { level: 1 });
};
const nb = (source: string) => JSON.stringify({ cells: [{ cell_type: 'markdown', source }] });
const html = (b: string) => `<html><body>${b}</body></html>`;
/**
 * A length written as a product is copies times characters: 200*19 opens the 19 characters of the
 * link tag 200 times, and none is closed.
 */
const cases: Record<string, () => [any, Uint8Array]> = {
  'rtf braces': () => ['rtf', enc('{\\rtf1 ' + fill('{'))],
  'rtf close': () => ['rtf', enc('{\\rtf1 ' + fill('{a}b'))],
  'rtf b': () => ['rtf', enc('{\\rtf1 ' + fill('\\b a\\b0 b'))],
  'rtf pict': () => ['rtf', enc('{\\rtf1 {\\pict ' + fill('00112233445566778899\n') + '} x}')],
  'rtf hex': () => ['rtf', enc('{\\rtf1 {\\pict ' + fill("\\'00") + '} x}')],
  'rtf dots': () => ['rtf', enc('{\\rtf1 http://' + fill('.', 590000) + 'a}')],
  'rtf marks': () => ['rtf', enc('{\\rtf1 ' + fill('\\b a\\b0 b', 500000*7/2))],
  'rtf lines': () => ['rtf', enc('{\\rtf1 ' + fill('\\line\\b  ', 590000*4))],
  'mail style': () => ['mail', enc(mail(fill('<style>')))],
  'mail <': () => ['mail', enc(mail(fill('<')))],
  'mail <a': () => ['mail', enc(mail(fill('<a')))],
  'mail <a>': () => ['mail', enc(mail(fill('<a>')))],
  'mail <!--': () => ['mail', enc(mail(fill('<!--')))],
  'mail pre blanks': () => ['mail', enc(mail('<pre>' + fill(' ') + 'x'))],
  'mail blanks': () => ['mail', enc(mail(fill(' ') + 'x', 'text/plain'))],
  'mail lines': () => ['mail', enc(mail(fill('a\n'), 'text/plain'))],
  'mail blank lines': () => ['mail', enc(mail(fill(' \n')+'x', 'text/plain'))],
  'mail paras': () => ['mail', enc(mail(fill('a\n\n'), 'text/plain'))],
  'mail boundary': () => ['mail', enc(mail(fill('--a\n'), 'multipart/mixed; boundary=a'))],
  'mail boundary2': () => ['mail', enc(mail(fill('--a '), 'multipart/mixed; boundary=a'))],
  'mail head': () => ['mail', enc('From: a\n' + fill('a:b\n'))],
  'mail subject': () => ['mail', enc('Subject: ' + fill('=?u?q?'))],
  'mail qp': () => ['mail', enc(mail(fill('=41'), 'text/plain', 'Content-Transfer-Encoding: quoted-printable\n'))],
  'mail b64': () => ['mail', enc(mail(fill('QUJD'), 'a/b; name=x', 'Content-Transfer-Encoding: base64\n'))],
  'mail _': () => ['mail', enc(mail(fill('_', 590000), 'text/plain'))],
  'mail www': () => ['mail', enc(mail(fill('www.', 590000), 'text/plain'))],
  'mail http(': () => ['mail', enc(mail('http://a' + fill('(', 590000), 'text/plain'))],
  'mail http)': () => ['mail', enc(mail('http://a' + fill(')', 590000), 'text/plain'))],
  'mail http&': () => ['mail', enc(mail('http://a' + fill('&a;', 590000)+'b', 'text/plain'))],
  'ics events': () => ['calendar', enc('BEGIN:VCALENDAR\n' + fill('BEGIN:VEVENT\nSUMMARY:a\nEND:VEVENT\n'))],
  'ics nested': () => ['calendar', enc('BEGIN:VCALENDAR\n' + fill('BEGIN:VEVENT\n'))],
  'ics fold': () => ['calendar', enc('BEGIN:VCALENDAR\nBEGIN:VEVENT\nSUMMARY:' + fill('a\n ') + '\nEND:VEVENT')],
  'ics quote': () => ['calendar', enc('BEGIN:VCALENDAR\n' + fill('"'))],
  'ics semis': () => ['calendar', enc('BEGIN:VCALENDAR\nBEGIN:VEVENT\nSUMMARY' + fill(';a') + ':b\nEND:VEVENT')],
  'vcf': () => ['contacts', enc('BEGIN:VCARD\n' + fill('TEL:;;;;;;1\n') + 'END:VCARD')],
  'srt <': () => ['subtitles', enc('00:01.0 --> 00:02.0\n' + fill('<'))],
  'srt nl': () => ['subtitles', enc(fill('a\n\n'))],
  'srt t': () => ['subtitles', enc(fill('00:01.0 '))],
  'nb deep': () => ['notebook', enc(fill('['))],
  'nb pics': () => ['notebook', enc(nb(fill('![', 590000)))],
  'nb pics2': () => ['notebook', enc(nb(fill('![a](http://x.y)\n', 590000)))],
  'nb cells': () => ['notebook', enc('{"cells":[' + fill('{},') + '{}]}')],
  'book blanks': () => ['book', book(html(fill(' ', 47_000_000)), 2)],
  'book p': () => ['book', book(html(fill('<p></p>', 10_000_000)), 9)],
  'book deep': () => ['book', book(html(fill('<b>', 10_000_000)))],
  'book a': () => ['book', book(html(fill('<a href="http://x">', 200*19)+fill('a ', 590000)))],
  'book quote': () => ['book', book(html(fill('<blockquote>', 200*12)+fill('a<br/>', 590000)))],
  'book table': () => ['book', book(html('<table><tr>' + fill('<td/>', 500000) + '</tr>' + fill('<tr><td/></tr>', 1_000_000) + '</table>'))],
  'book li': () => ['book', book(html(fill('<ul><li>a', 200*9)+fill('<li>a</li>', 590000)))],
  'book brs': () => ['book', book(html(fill('<br/>', 10_000_000)))],
  'book b': () => ['book', book(html(fill('<b>a</b>b', 3_000_000)))],
};
/**
 * The start of a case's name: "book b" picks "book blanks", "book brs" and "book b". Unset or
 * empty, it runs them all.
 */
const only = process.env.ONLY;
// One test runs the cases in turn, so their times don't mix, and the limit of 600,000 ms holds for
// all of them together.
it('x', async () => {
  for (const [name, make] of Object.entries(cases)) {
    if (only && !name.startsWith(only)) continue;
    // The input is made before the clock starts, so building it doesn't count.
    const [format, bytes] = make();
    let last = performance.now(), longest = 0, on = true;
    // A tick can't run while other code holds the thread, so the gap between two ticks shows the
    // hold: 400 ms of unbroken work gives a gap of at least 400.
    const tick = () => { const now = performance.now(); longest = Math.max(longest, now - last); last = now; if (on) setTimeout(tick, 0); };
    setTimeout(tick, 0);
    const start = performance.now();
    let said = '';
    try { const { markdown, clipped } = contentMarkdown(await readFile(format, bytes)); said = `${markdown.length} ${clipped}`; } catch (e: any) { said = `${e.name} ${e.code} ${e.message.slice(0,80)}`; }
    const took = performance.now() - start;
    // The wait lets a tick that is still due run, so a hold at the very end is measured too.
    // Clearing `on` then ends this case's chain of timers. `took` is already fixed and leaves the
    // wait out.
    await new Promise((r) => setTimeout(r, 5)); on = false;
    // Either limit is enough for the mark: 900 ms in all with one gap of 350 gets it, 1,400 ms in
    // short steps doesn't.
    console.log(`${took > 1500 || longest > 300 ? '!!' : '  '} ${name.padEnd(16)} ${took.toFixed(0).padStart(6)} ms, longest ${longest.toFixed(0).padStart(5)}  ${said}`);
  }
}, 600000);
