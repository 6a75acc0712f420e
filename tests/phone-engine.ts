/**
 * Takes away the built-ins that browsers and Node have and the phones' engine lacks. It also runs in pages and in other
 * engines, so it uses nothing from outside. (`Symbol.dispose` can't be taken away.)
 */
export function becomePhoneEngine() {
  const typedArray = Object.getPrototypeOf(Uint8Array.prototype);
  const iterator = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
  const lacking: [owner: object, names: string][] = [
    [globalThis, 'Atomics FinalizationRegistry Float16Array Iterator SharedArrayBuffer Temporal'],
    [Array, 'fromAsync'],
    [Array.prototype, 'toSorted'],
    [typedArray, 'toReversed toSorted with'],
    [Uint8Array, 'fromBase64 fromHex'],
    [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
    [ArrayBuffer.prototype, 'resize transfer transferToFixedLength'],
    [DataView.prototype, 'getFloat16 setFloat16'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [Map.prototype, 'getOrInsert getOrInsertComputed'],
    [WeakMap.prototype, 'getOrInsert getOrInsertComputed'],
    [iterator, 'drop every filter find flatMap forEach includes join map reduce some take toArray'],
    [Math, 'f16round sumPrecise'],
    [JSON, 'isRawJSON rawJSON'],
    [RegExp, 'escape'],
    [Intl, 'DisplayNames DurationFormat ListFormat Locale PluralRules RelativeTimeFormat Segmenter supportedValuesOf'],
  ];
  for (const [owner, names] of lacking) for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);

  globalThis.RegExp = new Proxy(RegExp, {
    construct(target, given, self) {
      if (String(given[1]).includes('v')) throw new SyntaxError('Invalid flags');
      return Reflect.construct(target, given, self);
    },
  });
}
