/*
 * Builds the native side of Expo from the list of modules that the host declares. For each one,
 * the answers written by hand are checked against the declaration, and whatever they leave out is
 * filled with functions and properties that give undefined. Classes go through the same two steps
 * on their prototypes, and view prototypes are added last. A module that is declared but has no
 * answers of its own is thus still there.
 */
import { expoFetch } from './expo-fetch';
import { expoFiles } from './expo-files';
import { expoModules } from './expo-modules';
import { EventEmitter, NativeModule, SharedObject, SharedRef } from './shared-object';
import type { Declared, Host, Props } from './types';

/** What a module answers where the app needs an answer, and the classes that it offers. */
export type Behaviour = { module?: Props; classes?: Record<string, new (...args: never[]) => SharedObject> };

/** A stand-in may do only what is declared: what the phone can't do, it can't do, either. */
function check(answers: object, { sync, async, properties }: Declared, where: string): void {
  const known = new Set(['constructor', ...sync, ...async, ...properties]);
  for (const [name, { value, get }] of Object.entries(Object.getOwnPropertyDescriptors(answers))) {
    // Only functions and getters are checked; plain values pass under any name. 'constructor' is
    // known because each class prototype has one.
    if ((get || typeof value === 'function') && !known.has(name)) throw new Error(`The native side of ${where} has no "${name}".`);
  }
}

/** What is declared and has no answer is there and does nothing. */
function complete(target: object, { sync, async, properties }: Declared): void {
  const put = (names: string[], value: unknown) => {
    // `in` also finds what is inherited, so methods from `NativeModule` or `SharedObject` aren't
    // covered by an empty one.
    for (const name of names) if (!(name in target)) Object.defineProperty(target, name, { configurable: true, writable: true, value });
  };
  put(sync, () => undefined);
  put(async, async () => undefined);
  put(properties, undefined);
}

export function createExpo(host: Host) {
  const behaviours: Record<string, Behaviour> = { ...expoModules(host), ...expoFiles(host), ExpoFetchModule: expoFetch(host) };
  const modules: Record<string, NativeModule> = {};
  for (const [name, declared] of Object.entries(host.modules)) {
    const { module = {}, classes = {} } = behaviours[name] ?? {};
    check(module, declared, name);
    // Copies descriptors, so a getter stays a getter and isn't read once and frozen.
    const made: Props = Object.defineProperties(new NativeModule(), Object.getOwnPropertyDescriptors(module));
    complete(made, declared);
    made.__expo_module_name__ = name;
    for (const [className, part] of Object.entries(declared.classes)) {
      // A class without answers gets a fresh one of its own, so completing it doesn't add methods
      // to `SharedObject` itself.
      const Answering = classes[className] ?? class extends SharedObject {};
      if (classes[className]) check(Answering.prototype, part, `${name}.${className}`);
      complete(Answering.prototype, part);
      made[className] = Answering;
    }
    made.__expo_module_name__ = name;
    made.ViewPrototypes = viewPrototypes(name, declared.views);
    modules[name] = made as NativeModule;
  }
  return {
    EventEmitter,
    NativeModule,
    SharedObject,
    SharedRef,
    modules,
    expoModulesCoreVersion: { version: '57.0.0', major: 57, minor: 0, patch: 0 },
    cacheDir: 'file:///cache/',
    documentsDir: 'file:///documents/',
    uuidv4: () => uuid(host),
    getViewConfig: (moduleName: string, viewName?: string) => viewConfig(host.modules[moduleName]?.views ?? {}, viewName),
    installOnUIRuntime() {},
  };
}

type DeclaredViews = Host['modules'][string]['views'];

function viewPrototypes(moduleName: string, views: DeclaredViews) {
  const prototypes: Record<string, object> = {};
  for (const [name, { functions }] of Object.entries(views)) {
    const prototype = Object.fromEntries(functions.map((key) => [key, async () => undefined]));
    prototypes[`${moduleName}_${name}`] = prototype;
    // The first view also answers to the module's bare name; later ones don't replace it.
    prototypes[moduleName] ??= prototype;
  }
  return prototypes;
}

function viewConfig(views: DeclaredViews, name?: string) {
  // Without a name the first declared view is meant. An unknown name, or a module with no views,
  // gives null.
  const view = name ? views[name] : Object.values(views)[0];
  if (!view) return null;
  // 'onPress' becomes 'topOnPress', which is registered under the name 'onPress'.
  const topName = (event: string) => `top${event[0]!.toUpperCase()}${event.slice(1)}`;
  return {
    validAttributes: Object.fromEntries(view.props.map((prop) => [prop, true])),
    directEventTypes: Object.fromEntries(view.events.map((event) => [topName(event), { registrationName: event }])),
  };
}

function uuid(host: Host): string {
  const bytes = new Uint8Array(16);
  host.random(bytes);
  // Padding makes 5 into '05'. The 16 bytes have to give 32 digits, or the pattern below wouldn't
  // match and the dashes would be missing.
  const digits = [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('');
  // The 13th digit is replaced by 4, the version of random UUIDs, and the 17th by 8, one of the
  // digits allowed for the variant.
  return digits.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12})$/, '$1-$2-4$3-8$4-$5');
}
