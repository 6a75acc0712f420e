/*
 * Checks what the iOS layout shows and that its text can run alone. The layout is compiled with
 * Expo's preset, its text is cut out and evaluated in a bare context, and the views it returns are
 * flattened into lists to compare. A layout that uses a module constant or an unlisted helper
 * while drawing fails here with a ReferenceError.
 */
import fs from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import vm from 'node:vm';
import { transformSync } from '@babel/core';
import { expect, it } from 'vitest';

import { activityProps, HANG_UP_TARGET, type VoiceActivityState } from './voice-activity-state';

type View = { type: string; props: Record<string, unknown> };

/** The phone runs the layout's text in another process, so the test does too: with its imported views, and no more. */
function loadLayout() {
  const file = path.join(import.meta.dirname, 'voice-call-layout.ios.tsx');
  const source = fs.readFileSync(file, 'utf8');
  const compiled = transformSync(source, {
    filename: file,
    configFile: false,
    presets: [createRequire(import.meta.url).resolve('babel-preset-expo')],
    caller: { name: 'metro', platform: 'ios', supportsStaticESM: true } as never,
  })!.code!;
  // The preset has turned the function into a template literal, and this takes it whole, escaped
  // backticks included. If no such literal is found, the test fails here.
  const text = /voiceCallActivity\s*=\s*(`(?:\\.|[^`\\])*`)/s.exec(compiled)![1]!;
  const jsx = (type: string, props: object) => ({ type, props });
  const imports = Array.from(source.matchAll(/import \{([^}]+)\} from '@expo\/ui/g), ([, names]) => names!.match(/\w+/g)!);
  // Views become their own names and modifiers become functions that return theirs, so nothing is
  // drawn and styling is not checked.
  const known = imports.flat().map((name) => [name, /^[A-Z]/.test(name) ? name : () => name]);
  const sandbox = vm.createContext({ ...Object.fromEntries(known), _jsx: jsx, _jsxs: jsx });
  // The inner run turns the literal into source text, the outer one turns that text into a
  // function.
  return vm.runInContext(`(${vm.runInContext(text, sandbox)})`, sandbox) as (props: object) => Record<string, View>;
}

/** Every text, picture and button of a view. */
function read(view: unknown): unknown[] {
  if (typeof view === 'string') return [view];
  if (Array.isArray(view)) return view.flatMap(read);
  // Other props are passed over: a button counts by its target, not its label, and the timer,
  // which has only a date, adds nothing.
  const { assetName, uiImage, systemName, target, children } = (view as View | null)?.props ?? {};
  return [...[assetName, uiImage, systemName, target].filter(Boolean), ...read(children ?? [])];
}

const call: VoiceActivityState = { status: 'Speaking', glyph: 'waveform', orb: 'speaking', startedAt: 0 };
const sessions = { count: 2, glyph: 'stop.circle', text: '2 sessions · Working' };
const said = ['Voice call', 'waveform', 'Speaking'];

it('shows a call on the lock screen and in the island', () => {
  const layout = loadLayout();
  const all = (state: VoiceActivityState, mark: string | null) => {
    const { banner, compactLeading, expandedLeading, expandedBottom } = layout(activityProps(state, mark));
    return [banner, compactLeading, expandedLeading, expandedBottom].map(read);
  };
  expect(all(call, null)).toEqual([
    ['orb-speaking', ...said, HANG_UP_TARGET],
    ['orb-speaking-island-small'],
    ['orb-speaking-island'],
    [HANG_UP_TARGET],
  ]);
  expect(all({ ...call, sessions }, 'file:///mark.png')).toEqual([
    ['waveform', ...said, HANG_UP_TARGET, sessions.glyph, sessions.text],
    ['file:///mark.png', sessions.glyph, '2'],
    ['file:///mark.png'],
    [sessions.glyph, sessions.text, HANG_UP_TARGET],
  ]);
});
