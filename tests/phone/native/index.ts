/*
 * Sets up the globals through which JavaScript reaches a simulated phone: the view manager,
 * timers, native modules and the Expo object, all resting on one host. Control flows back through
 * call, which reaches modules that the app has registered, and through emit, which sends device
 * events by the same way. The tree of views is shared between the view manager, the modules and
 * the caller.
 */
import { createExpo } from './expo';
import { packageModules } from './packages';
import { reactNativeModules } from './react-native';
import type { Host, Props } from './types';
import { createViews } from './views';

/** Puts everything into the engine that a phone's native side puts there before the app begins. */
export function startNativeSide(host: Host) {
  const engine = globalThis as Props;
  const views = createViews(host);
  // Filled through RN$registerCallableModule. It holds makers, not modules, so call runs the maker
  // each time, and a name that isn't registered yet makes call throw.
  const callable = new Map<string, () => Props>();
  const call = (module: string, method: string, ...args: unknown[]) => callable.get(module)!()[method](...args);
  // The timer lets the native method that raised the event return before its listeners run.
  const emit = (name: string, body: unknown) => void host.setTimeout(() => call('RCTDeviceEventEmitter', 'emit', name, body));
  // A package's module replaces one of React Native's with the same name.
  const modules = { ...reactNativeModules(host, views, emit), ...packageModules(host) };

  Object.assign(engine, {
    global: engine,
    HermesInternal: { hasPromise: () => true, useEngineQueue: () => true, getRuntimeProperties: () => ({}) },
    RN$Bridgeless: true,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => [],
    RN$registerCallableModule: (name: string, make: () => Props) => void callable.set(name, make),
    nativeFabricUIManager: views.fabric,
    nativePerformanceNow: host.now,
    nativeLoggingHook() {},
    setTimeout: host.setTimeout,
    setInterval: host.setInterval,
    clearTimeout: host.clearTimer,
    clearInterval: host.clearTimer,
    // About 60 frames a second. The time is read when the frame runs, not when it is asked for.
    requestAnimationFrame: (draw: (now: number) => void) => host.setTimeout(() => draw(host.now()), 16),
    cancelAnimationFrame: host.clearTimer,
    __turboModuleProxy: (name: string) => modules[name] ?? null,
    nativeModuleProxy: modules,
    expo: createExpo(host),
    ...legacyViews(host),
  });
  return { call, emit, root: views.root, isShown: views.isShown, send: views.send };
}

export type NativeSide = ReturnType<typeof startNativeSide>;

/** Views whose packages still go through the layer for older ones. iPhones name them all at once, Android each when asked. */
function legacyViews({ platform }: Host) {
  const maskedView = { Manager: 'RNCMaskedView', NativeProps: { androidRenderingMode: 'NSString' }, bubblingEventTypes: {}, directEventTypes: {} };
  const views: Props = { RNCMaskedView: maskedView };
  return {
    RN$LegacyInterop_UIManager_getConstants: () => (platform === 'ios' ? views : {}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: (name: string) => views[name] ?? null,
  };
}
