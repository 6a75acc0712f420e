import vm from 'node:vm';

import type { Props } from '../native/types';
import builtIns from './engine-builtins.json';

const known = new Map(Object.entries(builtIns).map(([name, keys]) => [name, new Set(keys.split(' '))]));

/** Every object has these, or the language itself needs them. */
const ALWAYS = new Set(['prototype', 'length', 'name', 'constructor', 'arguments', 'caller', 'stackTraceLimit']);

/** Takes from a built-in object what the phones' engine does not offer on it. */
function removeUnknown(owner: object | undefined, name: string): void {
  const keys = known.get(name);
  if (!owner || !keys) return;
  for (const key of Object.getOwnPropertyNames(owner)) {
    if (!keys.has(key) && !ALWAYS.has(key)) Reflect.deleteProperty(owner, key);
  }
}

/** Node's bare engine lacks one, and the one beside it makes bytes of another class. */
const textEncoderOf = ({ Uint8Array }: Props) =>
  class TextEncoder {
    encoding = 'utf-8';
    encode = (text = '') => Uint8Array.from(Buffer.from(text));
  };

export type Engine = { global: Props; run: (code: string, filename?: string) => any };

/** An engine with the built-ins that the phones' has, and none that only Node's has. */
export function createEngine(): Engine {
  const context = vm.createContext({});
  const run = (code: string, filename?: string) => vm.runInContext(code, context, { filename });
  const global = run('globalThis');
  for (const name of Object.getOwnPropertyNames(global)) {
    if (!known.has(name) && name !== 'console') Reflect.deleteProperty(global, name);
    else if (name !== 'globalThis') {
      removeUnknown(global[name], name);
      removeUnknown(global[name]?.prototype, `${name}.prototype`);
    }
  }
  removeUnknown(run('[][Symbol.iterator]().__proto__.__proto__'), '%IteratorPrototype%');
  Object.assign(global, { atob, btoa, TextEncoder: textEncoderOf(global) });
  return { global, run };
}
