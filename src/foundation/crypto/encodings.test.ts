import { Buffer } from 'node:buffer';
import * as fc from 'fast-check';
import { expect, it } from 'vitest';

import { bytesOf, fromBase64Url, fromUtf8, sameBytes, toBase64Url, utf8, toInt32s } from './encodings';

const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

it('reads and writes bytes as URL-safe base64', () => {
  fc.assert(
    fc.property(fc.uint8Array({ maxLength: 70 }), (data) => {
      const text = Buffer.from(data).toString('base64url');
      expect(toBase64Url(data)).toBe(text);
      expect([...fromBase64Url(text)]).toEqual([...data]);
      expect([...fromBase64Url(Buffer.from(data).toString('base64'))]).toEqual([...data]);
    }),
  );
  expect([...fromBase64Url('AQID==')]).toEqual([1, 2, 3]);
});

it.each(['AQ ID', 'A=QID', 'AQ\n', 'é'])('refuses %j, which is not base64', (text) => {
  expect(() => fromBase64Url(text)).toThrow('Not base64.');
});

it('encodes every text as the standard does, lone surrogates too', () => {
  fc.assert(
    fc.property(fc.array(fc.nat(0xffff), { maxLength: 12 }), (units) => {
      const text = String.fromCharCode(...units);
      expect([...utf8(text)]).toEqual([...new TextEncoder().encode(text)]);
    }),
  );
  expect([...utf8('\ud83da\ud83d\ude00')]).toEqual([0xef, 0xbf, 0xbd, 0x61, 0xf0, 0x9f, 0x98, 0x80]);
});

it('decodes broken texts as the standard does', () => {
  for (let first = 0x7f; first < 0x100; first += 1) {
    for (let second = 0; second < 0x100; second += 1) {
      const data = Uint8Array.of(first, second, 0x80);
      if (fromUtf8(data) !== decoder.decode(data)) expect([...data]).toBe('read as the standard does');
    }
  }
  const leading = fc.constantFrom(0xe0, 0xe2, 0xed, 0xef, 0xf0, 0xf4, 0x9f, 0xa0, 0x8f, 0x90, 0xbb, 0xbf);
  fc.assert(
    fc.property(fc.array(fc.oneof(leading, fc.nat(0xff)), { maxLength: 20 }), (values) => {
      const data = Uint8Array.from(values);
      expect(fromUtf8(data)).toBe(decoder.decode(data));
    }),
    { numRuns: 1000 },
  );
  const long = 'añ€😀'.repeat(5000);
  expect(fromUtf8(utf8(long))).toBe(long);
});

it('compares bytes and turns them into words and back', () => {
  const data = Uint8Array.of(0xff, 0, 0, 1, 0x7f, 2, 3, 4, 9);
  expect([...toInt32s(data)]).toEqual([-16777215, 0x7f020304]);
  expect(sameBytes(bytesOf(toInt32s(data)), data.slice(0, 8))).toBe(true);
  expect(sameBytes(data, data.slice(0, 8))).toBe(false);
  expect(sameBytes(Uint8Array.of(1, 2), Uint8Array.of(1, 3))).toBe(false);
});
