import vm from 'node:vm';

import { becomePhoneEngine } from '../../phone-engine';
import type { Props } from '../native/types';

/** Node's bare engine lacks one, and the one beside it makes bytes of another class. */
const textEncoderOf = ({ Uint8Array }: Props) =>
  class TextEncoder {
    encoding = 'utf-8';
    encode = (text = '') => Uint8Array.from(Buffer.from(text));
  };

export type Engine = { global: Props; run: (code: string, filename?: string) => any };

/** An engine with the built-ins that the phones' has. */
export function createEngine(): Engine {
  const context = vm.createContext({});
  const run = (code: string, filename?: string) => vm.runInContext(code, context, { filename });
  run(`(${becomePhoneEngine})(); delete globalThis.WebAssembly`);
  const global = run('globalThis');
  Object.assign(global, { atob, btoa, TextEncoder: textEncoderOf(global) });
  return { global, run };
}
