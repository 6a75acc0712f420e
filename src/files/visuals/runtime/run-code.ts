import * as React from 'react';
import * as jsxRuntime from 'react/jsx-runtime';
import * as ReactDOM from 'react-dom';
import * as recharts from 'recharts';

import { readData } from './live-data';

/** What a component can import. */
const MODULES = new Map<string, unknown>([
  ['react', React],
  ['react/jsx-runtime', jsxRuntime],
  ['react-dom', ReactDOM],
  ['recharts', recharts],
  ['korvu', { readData }],
]);

function need(name: string): unknown {
  const found = MODULES.get(name);
  if (!found) throw new Error(`It needs “${name}”, which isn’t here.`);
  return found;
}

/** What there is to show of a compiled module: its default export, or else the only one that it has. */
export function runCode(code: string): React.ComponentType | React.ReactElement {
  const module = { exports: {} as Record<string, unknown> };
  new Function('require', 'exports', 'module', code)(need, module.exports, module);
  const { default: main, ...others } = module.exports;
  const components = Object.values(others).filter((value) => typeof value === 'function');
  const content = main ?? (components.length === 1 ? components[0] : undefined);
  if (React.isValidElement(content)) return content;
  // Components that are wrapped, as by `memo`, are objects.
  if (typeof content !== 'function' && !(typeof content === 'object' && content !== null && '$$typeof' in content)) {
    throw new Error('It exports no component.');
  }
  return content as React.ComponentType;
}
