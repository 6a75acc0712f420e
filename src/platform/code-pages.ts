import oneByte from 'iconv-lite/encodings/sbcs-data-generated';
import gbk from 'iconv-lite/encodings/tables/cp936.json';
import korean from 'iconv-lite/encodings/tables/cp949.json';
import big5 from 'iconv-lite/encodings/tables/cp950.json';
import eucJp from 'iconv-lite/encodings/tables/eucjp.json';
import shiftJis from 'iconv-lite/encodings/tables/shiftjis.json';

/** A first code, then its character and those that follow: as they are, or how many more come in their usual order. */
type Row = readonly (string | number)[];

const TWO_BYTES: [labels: string, load: () => readonly Row[]][] = [
  ['shiftjis sjis xsjis mskanji windows31j cp932 ms932', () => shiftJis],
  ['eucjp xeucjp', () => eucJp],
  ['gb2312 gb231280 gbk xgbk gb18030 euccn cp936 ms936', () => gbk],
  ['big5 big5hkscs cnbig5 xxbig5 cp950', () => big5],
  ['euckr ksc56011987 ksc5601 windows949 cp949', () => korean],
];

const REPLACEMENT = 0xfffd;

/** The 16-bit unit of each code of one or two bytes; 0 where there is none. */
type Units = Uint16Array;

function unitsOfRows(rows: readonly Row[]): Units {
  const units = new Uint16Array(0x10000);
  for (const [first, ...parts] of rows) {
    let code = parseInt(String(first), 16);
    // Those of three bytes are in no text that is written today.
    if (code > 0xffff) continue;
    for (const part of parts) {
      if (typeof part === 'string') for (let at = 0; at < part.length; at++) units[code++] = part.charCodeAt(at);
      else for (let count = 0; count < part; count++, code++) units[code] = units[code - 1]! + 1;
    }
  }
  return units;
}

function unitsOfPage(name: string): Units | undefined {
  const page = oneByte[name];
  if (typeof page === 'string') return unitsOfPage(page);
  return page && Uint16Array.from({ length: 0x100 }, (_, code) => (code < 0x80 ? code : page.chars.charCodeAt(code - 0x100 + page.chars.length)));
}

const known = new Map<string, Units | undefined>();

function unitsFor(label: string): Units | undefined {
  const name = label.replace(/[^a-z\d]+/g, '');
  if (!known.has(name)) {
    const rows = TWO_BYTES.find(([labels]) => labels.split(' ').includes(name))?.[1]();
    known.set(name, rows ? unitsOfRows(rows) : unitsOfPage(name));
  }
  return known.get(name);
}

const ESCAPE = 0x1b;

/** Japanese mails say in signs of their own where characters of two bytes begin and end. Elsewhere a high bit says so. */
function withHighBits(bytes: Uint8Array): Uint8Array {
  const text = new Uint8Array(bytes.length);
  let length = 0;
  let high = 0;
  for (let at = 0; at < bytes.length; at++) {
    if (bytes[at] === ESCAPE) {
      high = bytes[at + 1] === 0x24 ? 0x80 : 0;
      at += 2;
    } else text[length++] = bytes[at]! | high;
  }
  return text.subarray(0, length);
}

/** The text in 16-bit units; nothing for an encoding that nobody knows. Phones themselves read Unicode only. */
export function codePageUnits(bytes: Uint8Array, label: string): Uint16Array | undefined {
  if (label === 'iso-2022-jp') return codePageUnits(withHighBits(bytes), 'euc-jp');
  const units = unitsFor(label);
  if (!units) return undefined;
  const text = new Uint16Array(bytes.length);
  let length = 0;
  for (let at = 0; at < bytes.length; length++) {
    const byte = bytes[at++]!;
    if (byte < 0x80) text[length] = byte;
    else if (units[byte]) text[length] = units[byte];
    else {
      const pair = units[(byte << 8) | (bytes[at] ?? 0)];
      text[length] = pair || REPLACEMENT;
      if (pair) at++;
    }
  }
  return text.subarray(0, length);
}
