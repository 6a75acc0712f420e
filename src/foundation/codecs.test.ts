import { Buffer } from 'node:buffer';
import * as fc from 'fast-check';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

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

// Phones have their own reader of what browsers read themselves.
vi.mock('@/platform/code-pages', () => vi.importActual('../platform/code-pages.ts'));

/** The bytes of texts by other programs. */
const WRITTEN = {
  'windows-1251': 'cff0e8e2e5f22c20eae0ea20e4e5ebe03f',
  'koi8-r': 'f0d2c9d7c5d42c20cbc1cb20c4c5ccc13f',
  ibm866: '8fe0a8a2a5e22c20aaa0aa20a4a5aba03f',
  shift_jis: '82b182f182c982bf82cd814190a28a45',
  'euc-jp': 'a4b3a4f3a4cba4c1a4cfa1a2c0a4b3a6',
  'iso-2022-jp': '1b244224332473244b2441244f2122402433261b2842',
  gb2312: 'c4e3bac3a3accac0bde7',
  'euc-kr': 'bec8b3e7c7cfbcbcbfe4',
  big5: 'a741a66ea141a540acc9',
  'iso-8859-2': '50f8edb96de96e',
};
const written = (label: keyof typeof WRITTEN) => Buffer.from(WRITTEN[label], 'hex');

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

  describe.each(['in a browser', 'on a phone'])('%s', (place) => {
    const Platform = TextDecoder;
    beforeEach(() => {
      if (place === 'in a browser') return;
      vi.stubGlobal('TextDecoder', function (label = 'utf-8') {
        if (label !== 'utf-8') throw new RangeError('Unknown encoding');
        return new Platform();
      });
    });

    it.each([
      ['windows-1251', 'Привет, как дела?'],
      ['koi8-r', 'Привет, как дела?'],
      ['ibm866', 'Привет, как дела?'],
      ['shift_jis', 'こんにちは、世界'],
      ['euc-jp', 'こんにちは、世界'],
      ['iso-2022-jp', 'こんにちは、世界'],
    ] as const)('finds out that a text is in %s', (label, text) => expect(decodeTextFile(written(label))).toBe(text));

    it.each([
      ['<meta charset=iso-8859-2>', 'iso-8859-2', 'Příšmén'],
      ['<meta http-equiv="Content-Type" content="text/html; charset=GB2312">', 'gb2312', '你好，世界'],
      ['<?xml version="1.0" encoding="euc-kr"?>', 'euc-kr', '안녕하세요'],
      ['@charset "big5";', 'big5', '你好，世界'],
      ['# -*- coding: koi8-r -*-', 'koi8-r', 'Привет, как дела?'],
    ] as const)('reads what says %s', (head, label, text) => {
      expect(decodeTextFile(Buffer.concat([Buffer.from(head), written(label)]))).toBe(head + text);
    });

    it('leaves the West its letters', () => {
      const text = 'Größe, süße Äpfel; “déjà vu”, ¡señor! [äöüÄÖÜ]';
      const western = Uint8Array.from(text, (sign) => '“”'.indexOf(sign) + 1 ? 0x93 + '“”'.indexOf(sign) : sign.charCodeAt(0));
      expect(decodeTextFile(western)).toBe(text);
      expect(decodeTextFile(Buffer.from(`<?xml encoding="utf-16"?>é`, 'latin1'))).toBe('<?xml encoding="utf-16"?>é');
    });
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
