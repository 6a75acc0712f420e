/*
 * Worklets run in a second engine here, and values cross between it and the app's engine as held
 * copies: one side wraps a value with `hold`, the other unwraps it with `heldCopy` and has it made
 * anew by `in(engine)`. Both engines get a module of the same shape, bound to the engine it
 * serves. The one for the animating engine is installed during creation, while the app's waits for
 * `installOnApp`. Scheduled work goes through the host's `setTimeout`, and errors caught in `onUi`
 * end in `fault`.
 */
import type { Host, Node, Props } from '../native/types';
import { arrayCopy, copyOf, functionCopy, heldCopy, hold, lasting, objectCopy, plain, sharedCopy, workletCopy, type Copy } from './copies';
import { createEngine, type Engine } from './engine';

/** The package's own numbers for the app's engine and for the one that animates. */
const APP = 1;
const UI = 2;

type Outside = Pick<Host, 'now' | 'setTimeout' | 'fault'> & { nodes: WeakMap<object, Node> };

/** The second engine of phones, in which worklets run from their text. It shares nothing with the app's but copies. */
export function createWorklets(app: Engine, { now, setTimeout, fault, nodes }: Outside) {
  const ui = createEngine();
  const engines: Record<number, Engine> = { [APP]: app, [UI]: ui };
  /** What the native side has put there itself can be called from everywhere. */
  const native = new WeakSet<object>();

  /** An error here would end the app. */
  function onUi<T>(run: () => T): T | undefined {
    // The microtasks run before the answer is given back, so what the worklet queued is done in
    // the same turn. An error in them also counts as the worklet's, and its answer is then lost.
    try {
      const answer = run();
      ui.global.__callMicrotasks?.();
      return answer;
    } catch (error) {
      fault(`In a worklet: ${(error as Error)?.stack ?? error}`);
      return undefined;
    }
  }

  const runOn = (engine: Engine, worklet: unknown) => (heldCopy(worklet).in(engine) as () => unknown)();

  // The order of the cases matters. Simple values, null and native functions go over as they are.
  // A worklet is known by its hash before functions are looked at, since it may be a function
  // itself and would be refused there.
  function legacyCopy(value: unknown, source: unknown): Copy {
    if (value !== Object(value) || native.has(value as object)) return plain(value);
    const props = value as Props;
    if (props.__workletHash !== undefined) return workletCopy(props);
    if (typeof value === 'function') throw new Error(`[Worklets] A function of the animating engine can't leave it: ${value.name}`);
    return objectCopy(props, nodes, source);
  }

  function moduleFor(engine: Engine): Props {
    const held = (copy: Copy) => hold(engine, copy);
    const heldPlain = (value: unknown) => held(plain(value));
    const heldLasting = (copy: Copy, isLasting?: boolean) => held(isLasting ? lasting(copy) : copy);
    return {
      loadUnpackers(...texts: string[]) {
        // Each comes with its place and a source map.
        for (let at = 0; at < texts.length; at += 3) ui.run(`(${texts[at]}\n)()`);
      },
      createSerializableString: heldPlain,
      createSerializableNumber: heldPlain,
      createSerializableBoolean: heldPlain,
      createSerializableUndefined: () => heldPlain(undefined),
      createSerializableNull: () => heldPlain(null),
      createSerializableHostObject: heldPlain,
      createSerializableObject: (props: Props, isLasting: boolean, source: unknown) => heldLasting(objectCopy(props, nodes, source), isLasting),
      createSerializableArray(values: unknown[], isLasting?: boolean) {
        const array = arrayCopy(values);
        // The spread keeps the fields of `array`, among them the list `all` that `scheduleOnUI`
        // reads.
        return held(isLasting ? { ...array, ...lasting(array) } : array);
      },
      createSerializableSet(values: unknown[]) {
        const array = arrayCopy(values);
        // Built with the target engine's own Set, so that `instanceof` holds there.
        return held({ in: (to) => new to.global.Set(array.in(to)) });
      },
      createSerializableRegExp: (pattern: string, flags: string) => held({ in: (to) => new to.global.RegExp(pattern, flags) }),
      createSerializableInitializer: (props: Props) => held(lasting(workletCopy(props))),
      createSerializableNonWorkletFunction: (run: unknown, name?: string) => held(functionCopy(engine, run, name)),
      createSerializableWorklet: (props: Props) => held(workletCopy(props)),
      createSerializableLEGACY: (value: unknown, source: unknown) => held(legacyCopy(value, source)),
      createShareable(homeId: number, initial: unknown, isMadeNow: boolean, decorateHome: unknown, decorateGuest: unknown) {
        const home = engines[homeId]!;
        const copy = sharedCopy(home, homeId, heldCopy(initial), heldCopy(decorateHome), heldCopy(decorateGuest));
        if (isMadeNow) copy.in(home);
        return held(copy);
      },
      scheduleOnRN(run: (...args: unknown[]) => void, args?: unknown) {
        // The arguments are unwrapped now, but made for the app only when the timer rings. Without
        // any, the function is called with an empty list.
        const list = args === undefined ? undefined : heldCopy(args);
        setTimeout(() => {
          const target = (copyOf(run)?.in(app) ?? run) as typeof run;
          target(...((list?.in(app) ?? []) as unknown[]));
        });
      },
      scheduleOnUI(worklets: unknown) {
        const { all } = heldCopy(worklets) as ReturnType<typeof arrayCopy>;
        // One timer serves the whole list, yet each worklet has its own `onUi`: one that throws
        // while running doesn't keep the next from its turn.
        setTimeout(() => all.forEach((worklet) => onUi(worklet.in(ui) as () => void)));
      },
      runOnUISync: (worklet: unknown) => heldCopy(onUi(() => runOn(ui, worklet))).in(engine),
      // Unlike `runOnUISync`, nothing here catches what the worklet throws, so it reaches the
      // caller.
      runOnRuntimeSyncWithId: (id: number, worklet: unknown) => heldCopy(runOn(engines[id]!, worklet)).in(engine),
      reportFatalErrorOnJS: (message: string, stack: string) => fault(`In a worklet: ${message} ${stack}`),
      getStaticFeatureFlag: () => false,
      setDynamicFeatureFlag() {},
      getUIRuntimeHolder: () => new engine.global.Object(),
      getUISchedulerHolder: () => new engine.global.Object(),
    };
  }

  // Functions are remembered as native so that `legacyCopy` lets them pass. Only the values given
  // directly are entered, not the methods of an object among them.
  function install(engine: Engine, things: Props): void {
    for (const [name, value] of Object.entries(things)) {
      engine.global[name] = value;
      if (typeof value === 'function') native.add(value);
    }
  }

  function installModule(engine: Engine, id: number, name: string): void {
    const module = Object.assign(new engine.global.Object(), moduleFor(engine));
    install(engine, { __RUNTIME_KIND: id, __RUNTIME_NAME: name, _WORKLET: id === UI, __workletsModuleProxy: module });
  }

  installModule(ui, UI, 'UI');
  // Has to follow `installModule`, which puts the module there. Its methods are offered once more
  // under names such as `_createSerializableString`.
  const { __workletsModuleProxy: module } = ui.global;
  install(ui, {
    global: ui.global,
    __DEV__: false,
    _toString: String,
    _log() {},
    ...Object.fromEntries(Object.keys(module).flatMap((name) => (name.startsWith('createSerializable') ? [[`_${name}`, module[name]]] : []))),
    // A frame comes 16 ms after it is asked for, and gets the time of drawing, not of asking.
    __nativeRequestAnimationFrame: (draw: (now: number) => void) => void setTimeout(() => onUi(() => draw(now())), 16),
  });
  ui.global.performance = Object.assign(new ui.global.Object(), { now });

  return { ui, onUi, installOnUi: (things: Props) => install(ui, things), installOnApp: () => installModule(app, APP, 'RN') };
}

export type Worklets = ReturnType<typeof createWorklets>;
