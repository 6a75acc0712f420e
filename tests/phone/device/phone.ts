import { buildSync } from 'esbuild';
import crypto from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';

import type { NativeSide } from '../native/index';
import { SCREEN } from '../native/screen-size';
import type { Host, Node, Platform, Props, View } from '../native/types';
import { allWithin, isField, isText, isWindow, isWithin, reachableWithin, wordsOf } from '../native/view-tree';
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

/** The system lets an app finish what it does when it is left. */
const SUSPENDED_AFTER_MS = 200;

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
  /** Those that lie over the first screen, the topmost last. */
  let windows: View[] = [];
  let isStale = false;
  let away = 0;
  let drawnAt = 0;
  let priority = DEFAULT;

  function outdate() {
    if (!isStale) timers.setTimeout(settle);
    isStale = true;
  }

  const storage: Host['storage'] = { files: new Map(), isFull: false, refused: 0 };
  const host: Host = {
    platform,
    fault,
    storage,
    announce: (words) => void heard.push(words),
    ...timers,
    ...network,
    now: () => performance.now() - began + away,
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
      reanimated.drawn(allWithin(native.root));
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
    hasWindow: (view) => platform === 'ios' || within(view).every((each) => !isWindow(each) || come.has(each)),
    followers: () => allWithin(native.root).filter(({ name }) => name === 'KeyboardControllerView'),
  });

  const pages = createWebPages(folder, send);

  /** An iPhone lays a window over the one that asks for it, and refuses if that is covered already. */
  function open(view: View) {
    windows = windows.filter((other) => native.isShown(other) && other.props.visible !== false);
    const top = windows.at(-1);
    if (platform === 'ios' && /HostView$/.test(view.name) && top && !isWithin(view, top)) fault(`A window can't open below another: ${wordsIn(view)}`);
    windows.push(view);
  }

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
      if (isWindow(view)) open(view);
      if (platform === 'android' && view.name === 'RCTScrollView' && isInSheet(view) && !view.props.nestedScrollEnabled)
        fault(`A sheet takes the drags that would scroll back up in it: ${wordsIn(view)}`);
      for (const type of arrivalsOf(view)) send(view, type);
      keyboard.arrive(view);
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
    storage,
    layOut: host.layOut,
    /** How long nothing has changed on the screen, but for what moves by itself. */
    restedFor: () => performance.now() - drawnAt,
    /** The person does something else for so long: the system halts the app and breaks its connections. */
    async leaveFor(ms: number) {
      const tellState = (state: string) => native.emit('appStateDidChange', inEngine({ app_state: state }));
      if (platform === 'ios') tellState('inactive');
      tellState('background');
      await wait(SUSPENDED_AFTER_MS);
      timers.holdTimers();
      network.close();
      await wait(SUSPENDED_AFTER_MS);
      away += ms;
      timers.resumeTimers();
      tellState('active');
    },
    /** Something else, such as the camera, is in front for so long, and the app stands still. */
    standStill: (ms: number) => void (away += ms),
    /** Somebody taps a notification, in the app or outside of it. */
    tapNotification(data: Props) {
      const request = { identifier: crypto.randomUUID(), content: { title: 'Korvu', data } };
      engine.global.expo.modules.ExpoNotificationsEmitter.emit('onDidReceiveNotificationResponse', inEngine({ notification: { request } }));
    },
    /** An event that a person causes. */
    touch(view: View, type: string, payload: Props) {
      // Text that can be selected takes the focus on Android, and what scrolls it goes to where it begins.
      const jumps = within(view).some(({ name, props }) => /ScrollView$/.test(name) && props.scrollsChildToFocus !== false);
      if (platform === 'android' && view.props.selectable && jumps) fault(`The page jumps to "${wordsOf(view)}".`);
      send(view, type, payload, DISCRETE);
    },
    /** Something that one of Expo's modules has to say. */
    tell: (module: string, event: string, body: Props) => engine.global.expo.modules[module].emit(event, inEngine(body)),
    /** What a tap on an iPhone's status bar brings to its top. Where several views want that, none does. */
    scrolledByStatusBar() {
      const takers = reachableWithin(native.root).filter(({ name, props, frame }) => {
        const isInSight = frame && frame.width > 0 && frame.height > 0 && frame.pageX < SCREEN.width && frame.pageX + frame.width > 0;
        return /ScrollView$/.test(name) && props.scrollsToTop !== false && isInSight;
      });
      return takers.length === 1 ? takers[0] : undefined;
    },
    async stop() {
      timers.stopTimers();
      network.close();
      await pages.close();
    },
  };
}

export type Phone = ReturnType<typeof startPhone>;

/** The view and all that it lies in. */
const within = (view: View): View[] => [view, ...(view.parent ? within(view.parent) : [])];
const wordsIn = (view: View) => allWithin(view).filter(isText).map(wordsOf).join(' | ');

/** A sheet that the phone itself draws and drags. */
const isInSheet = ({ name, props, parent }: View): boolean =>
  props.stackPresentation === 'formSheet' || (!/ModalHostView$/.test(name) && parent !== undefined && isInSheet(parent));

/** What a view that has come tells of itself. */
function arrivalsOf(view: View): string[] {
  if (/^RNS.*Screen$/.test(view.name)) return ['topWillAppear', 'topAppear'];
  if (isWindow(view)) return ['topShow'];
  return [];
}
