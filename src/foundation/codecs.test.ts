import { Buffer } from 'node:buffer';
import * as fc from 'fast-check';
import { afterEach, describe, expect, it, vi } from 'vitest';

import {
  binaryString,
  cp1252Char,
  decodeText,
  decodeTextFile,
  encodeUtf8,
  fromBase64,
  toBase64,
  u16,
  u16be,
  u32,
  u32be,
  u64,
} from './codecs';

const bytes = (...values: number[]) => Uint8Array.from(values);
const range = (length: number) => Uint8Array.from({ length }, (_, i) => i % 256);

describe('base64', () => {
  it('writes and reads what the standard encoder does', () => {
    fc.assert(
      fc.property(fc.uint8Array({ maxLength: 70 }), (data) => {
        expect(toBase64(data)).toBe(Buffer.from(data).toString('base64'));
        expect([...fromBase64(Buffer.from(data).toString('base64url'))]).toEqual([...data]);
      }),
    );
  });

  it('keeps texts longer than a chunk whole', () => {
    const data = range(30_000);
    expect(toBase64(data)).toBe(Buffer.from(data).toString('base64'));
    expect(Buffer.from(fromBase64(toBase64(data))).equals(Buffer.from(data))).toBe(true);
  });

  it.each([
    ['YW Jj\n', [97, 98, 99]],
    ['_w', [255]],
    ['é=YQ=', [97]],
    ['A', []],
  ])('reads %j past foreign characters and left-over bits', (text, expected) => {
    const data = fromBase64(text);
    expect([...data]).toEqual(expected);
    expect(data.buffer.byteLength).toBe(expected.length);
  });
});

describe('text', () => {
  afterEach(() => vi.unstubAllGlobals());

  it('writes a lone surrogate as the replacement character', () => {
    expect([...encodeUtf8('a\ud800')]).toEqual([97, 0xef, 0xbf, 0xbd]);
  });

  it('reads Windows-1252, where some bytes are no characters', () => {
    expect([0x41, 0x80, 0x81, 0x92, 0x9d, 0x9f, 0xa0, 0xff].map(cp1252Char).join('')).toBe('A€\u0081’\u009dŸ\u00a0ÿ');
  });

  it.each([
    ['UTF-8 with a mark', [0xef, 0xbb, 0xbf, 0xc3, 0xa9], 'é'],
    ['UTF-16 little-endian', [0xff, 0xfe, 0x41, 0x00], 'A'],
    ['UTF-16 big-endian, with an odd byte', [0xfe, 0xff, 0x00, 0x41, 0x00], 'A'],
    ['UTF-8 without a mark', [0xc3, 0xa9], 'é'],
    ['UTF-16 without a mark', [0x41, 0x00, 0x3b, 0x00, 0xe9, 0x00], 'A;é'],
    ['big-endian UTF-16 without a mark', [0x00, 0x41, 0x00, 0x3b], 'A;'],
    ['Windows-1252', [0x80, 0x20, 0xe9], '€ é'],
    ['UTF-8 with a broken letter', [0xc3, 0xa9, 0xc3, 0xa9, 0xe9], 'éé\ufffd'],
    ['UTF-8 with zeros', [0x41, 0x42, 0x43, 0x00, 0x44], 'ABC\0D'],
    ['nothing', [], ''],
  ])('reads a file of %s', (_, data, expected) => {
    expect(decodeTextFile(bytes(...data))).toBe(expected);
  });

  describe('on a phone without decoders', () => {
    const withoutDecoders = (work: () => void) => {
      vi.stubGlobal('TextDecoder', undefined);
      work();
    };

    it('reads all that a standard encoder writes', () => {
      withoutDecoders(() =>
        fc.assert(
          fc.property(fc.string({ unit: 'binary' }), (text) => {
            expect(decodeText(Buffer.from(text, 'utf8'))).toBe(text);
            expect(decodeText(Buffer.from(text, 'utf16le'), ' UTF-16LE ')).toBe(text);
          }),
        ),
      );
    });

    it.each([
      ['a character cut short', [0x41, 0xe2, 0x82], 'utf-8', 'A\ufffd\ufffd'],
      ['a stray continuation byte', [0x80, 0x41], 'ascii', '\ufffdA'],
      ['a code past the last one', [0xf4, 0xbf, 0xbf, 0xbf, 0x41], '', '\ufffdA'],
      ['a label that nobody knows', [0x80, 0x41], 'x-unknown', '€A'],
      ['big-endian units', [0x20, 0xac], 'utf-16be', '€'],
    ])('reads %s', (_, data, label, expected) => {
      withoutDecoders(() => expect(decodeText(bytes(...data), label)).toBe(expected));
    });

    it('keeps long texts whole', () => {
      const text = 'añ€😀'.repeat(5000);
      withoutDecoders(() => expect(decodeText(encodeUtf8(text))).toBe(text));
    });
  });
});

it('reads unsigned integers in both byte orders', () => {
  const data = bytes(0, 0xff, 0xfe, 0xfd, 0xfc, 0x01, 0x00, 0x10, 0x00);
  expect(u16(data, 1)).toBe(0xfeff);
  expect(u16be(data, 1)).toBe(0xfffe);
  expect(u32(data, 1)).toBe(0xfcfdfeff);
  expect(u32be(data, 1)).toBe(0xfffefdfc);
  expect(u64(data, 1)).toBe(Number(0x0010_0001_fcfd_feffn));
  expect(binaryString(range(256)).charCodeAt(255)).toBe(255);
});
