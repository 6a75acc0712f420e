import fs from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import vm from 'node:vm';
import { transformSync } from '@babel/core';
import { beforeAll, expect, it } from 'vitest';

type View = { type: string; props: { children?: unknown; uiImage?: string } };

/** The phone runs the layout's text in another process, so the test does too: with its imported views, and no more. */
let layout: (props: object, environment: object) => Record<string, View>;

beforeAll(() => {
  const file = path.join(import.meta.dirname, 'working-layout.ios.tsx');
  const source = fs.readFileSync(file, 'utf8');
  const compiled = transformSync(source, {
    filename: file,
    configFile: false,
    presets: [createRequire(import.meta.url).resolve('babel-preset-expo')],
    caller: { name: 'metro', platform: 'ios', supportsStaticESM: true } as never,
  })!.code!;
  const text = /workingLayout\s*=\s*(`(?:\\.|[^`\\])*`)/s.exec(compiled)![1]!;

  const jsx = (type: string, props: object) => ({ type, props });
  const imports = Array.from(source.matchAll(/import \{([^}]+)\} from '@expo\/ui/g), ([, names]) =>
    names!.match(/\w+/g)!,
  );
  const known = imports.flat().map((name) => [name, /^[A-Z]/.test(name) ? name : () => name]);
  const sandbox = vm.createContext({ ...Object.fromEntries(known), _jsx: jsx, _jsxs: jsx });
  layout = vm.runInContext(`(${vm.runInContext(text, sandbox)})`, sandbox) as typeof layout;
});

/** Every text and picture of a view. */
function read(view: unknown): string[] {
  if (typeof view === 'string') return [view];
  if (Array.isArray(view)) return view.flatMap(read);
  const { props } = (view ?? {}) as Partial<View>;
  return props ? [...(props.uiImage ? [props.uiImage] : []), ...read(props.children)] : [];
}

const tiles = ['a', 'b:1', 'c', 'd', 'e'].map((icon) => ({ icon }));

it.each<[object, string[], string[]]>([
  [{ working: 1 }, ['1 session working', 'Korvu Code'], ['1']],
  [{ working: 2, asking: 1, tiles: [{}] }, ['1 session needs you', '2 more working'], ['1']],
  [
    { asking: 2, tiles, icons: 'file:///icons/' },
    [
      'file:///icons/a.png',
      '2 sessions need you',
      'Korvu Code',
      ...['b:1', 'c', 'd'].map((key) => `file:///icons/${key}.png`),
    ],
    ['2'],
  ],
])('shows %o', (props, banner, count) => {
  const drawn = layout(props, { isStale: false });
  expect(read(drawn.banner)).toEqual(banner);
  expect(read(drawn.compactTrailing)).toEqual(count);
});
