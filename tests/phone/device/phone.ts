import { buildSync } from 'esbuild';
import crypto from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';

import type { NativeSide } from '../native/index';
import { SCREEN } from '../native/screen-size';
import type { Host, Node, Platform, Props, View } from '../native/types';
import { allWithin, isField, reachableWithin } from '../native/view-tree';
import { createEngine } from './engine';
import { readExpoModules } from './expo-sources';
import { createKeyboard } from './keyboard';
import { layOut } from './layout';
import { createNetwork } from './network';
import { createReanimated } from './reanimated';
import { createTimers } from './timers';
import { createWebPages } from './web-pages';
import { createWorklets } from './worklets';

/** How urgent an event is to React: a touch is drawn at once. */
const DEFAULT = 32;
const DISCRETE = 2;

/** The native side runs in the phone's own engine, so that its values are of the same classes as the app's. */
function nativeSide(): string {
  const entry = path.resolve(import.meta.dirname, '../native/index.ts');
  const { outputFiles } = buildSync({ entryPoints: [entry], bundle: true, write: false, format: 'iife', globalName: 'nativeSide', target: 'es2022' });
  return `${outputFiles[0]!.text}; nativeSide`;
}

/** The app's script for a platform. */
export function scriptOf(folder: string, platform: Platform): string {
  const scripts = path.join(folder, '_expo/static/js', platform);
  return path.join(scripts, fs.readdirSync(scripts).find((name) => name.endsWith('.js'))!);
}

interface Options {
  platform: Platform;
  /** Where the apps were exported to. */
  folder: string;
  /** Where the local service runs. */
  service: string;
}

/** A phone without glass, on which the exported app runs. */
export function startPhone({ platform, folder, service }: Options) {
  const engine = createEngine();
  const began = performance.now();
  const faults: string[] = [];
  const heard: string[] = [];
  const fault = (words: string) => void faults.push(words);
  const timers = createTimers((error) => fault(String((error as Error)?.stack ?? error)));
  const network = createNetwork(service);
  const inEngine = <T>(value: T): T => engine.global.JSON.parse(JSON.stringify(value));

  const moved = new Set<View>();
  const come = new WeakSet<View>();
  let isStale = false;
  let drawnAt = 0;
  let priority = DEFAULT;

  function outdate() {
    if (!isStale) timers.setTimeout(settle);
    isStale = true;
  }

  const host: Host = {
    platform,
    fault,
    announce: (words) => void heard.push(words),
    ...timers,
    ...network,
    now: () => performance.now() - began,
    nodes: new WeakMap<object, Node>(),
    modules: inEngine(readExpoModules(platform)),
    readAsset: (hash) => fs.readFileSync(path.join(folder, 'assets', hash), 'utf8'),
    random: (bytes) => void crypto.randomFillSync(bytes),
    digest: (algorithm, data) => crypto.createHash(algorithm.replace('-', '')).update(data).digest(),
    priority: () => priority,
    layOut() {
      if (!isStale) return;
      isStale = false;
      for (const view of layOut(native.root)) moved.add(view);
    },
    drawn() {
      drawnAt = performance.now();
      outdate();
    },
    command: (view, name, args) => (isField(view) ? keyboard.command(view, name, args) : void pages.command(view, name, args)),
    installWorklets: () => worklets.installOnApp(),
    installReanimated: () => reanimated.install(),
  };
  const worklets = createWorklets(engine, host);
  const reanimated = createReanimated(engine, worklets, { ...host, moved: outdate });
  const native: NativeSide = engine.run(nativeSide()).startNativeSide(host);

  function send(view: View, type: string, payload: Props = {}, urgency = DEFAULT) {
    priority = urgency;
    native.send(view, type, inEngine(payload));
    priority = DEFAULT;
    reanimated.hear(view, type, payload);
  }

  const keyboard = createKeyboard({
    send,
    emit: (name, body) => native.emit(name, inEngine(body)),
    later: timers.setTimeout,
    isShown: native.isShown,
    followers: () => allWithin(native.root).filter(({ name }) => name === 'KeyboardControllerView'),
  });

  const pages = createWebPages(folder, send);

  /** After each drawing the views hear where they stand, and new ones that they are shown. */
  function settle() {
    host.layOut();
    const all = [...moved];
    moved.clear();
    for (const view of all) {
      const { x, y, width, height } = view.frame!;
      if (view.props.onLayout) send(view, 'topLayout', { layout: { x, y, width, height } });
      if (view.name === 'RNCSafeAreaProvider') send(view, 'topInsetsChange', { insets: SCREEN.insets, frame: { x: 0, y: 0, width, height } });
    }
    for (const view of allWithin(native.root)) {
      if (come.has(view)) continue;
      come.add(view);
      for (const type of arrivalsOf(view)) send(view, type);
    }
    keyboard.follow();
    pages.follow(allWithin(native.root));
  }

  engine.run(fs.readFileSync(scriptOf(folder, platform), 'utf8'), 'main.jsbundle');
  native.call('AppRegistry', 'runApplication', 'main', inEngine({ rootTag: 1, initialProps: { concurrentRoot: true }, fabric: true }));

  return {
    /** Exceptions, alerts, and what the app reports as broken. */
    faults,
    /** What a screen reader was given to say. */
    heard,
    views: () => reachableWithin(native.root),
    /** What its web views show. */
    pages: pages.all,
    keyboard,
    layOut: host.layOut,
    /** How long nothing has changed on the screen, but for what moves by itself. */
    restedFor: () => performance.now() - drawnAt,
    /** An event that a person causes. */
    touch: (view: View, type: string, payload: Props) => send(view, type, payload, DISCRETE),
    async stop() {
      timers.stopTimers();
      network.close();
      await pages.close();
    },
  };
}

export type Phone = ReturnType<typeof startPhone>;

/** What a view that has come tells of itself. */
function arrivalsOf({ name }: View): string[] {
  if (/^RNS.*Screen$/.test(name)) return ['topWillAppear', 'topAppear'];
  if (/ModalHostView$/.test(name)) return ['topShow'];
  return [];
}
