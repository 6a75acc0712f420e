/*
 * Answers the calls that React Native makes to its built-in native modules, from one shared table
 * and one for the platform. Many answers are fixed; timers, sockets and announcements go on to the
 * host, and the DOM module is built on the views. Each finished module is wrapped so that a method
 * without an answer becomes a call that does nothing. Alerts and reported exceptions both end in
 * host.fault.
 */
import { createDom } from './dom';
import { SCREEN } from './screen-size';
import type { Host, Props } from './types';
import type { Views } from './views';

export type Emit = (name: string, body: unknown) => void;
type Answer = (value: unknown) => void;

const REACT_NATIVE = { major: 0, minor: 86, patch: 3, prerelease: null };

/** What released apps have switched on. */
const FLAGS = ['enableBridgelessArchitecture', 'enableFabricRenderer', 'useTurboModules', 'useNativeViewConfigsInBridgelessMode'];

/**
 * Each becomes part of a method name, such as getCurrentVoiceOverState, whereas Android's names
 * below are used as they stand.
 */
const IPHONE_SETTINGS = [
  'ReduceMotion',
  'VoiceOver',
  'BoldText',
  'ReduceTransparency',
  'Grayscale',
  'InvertColors',
  'DarkerSystemColors',
  'PrefersCrossFadeTransitions',
];
const ANDROID_SETTINGS = [
  'isReduceMotionEnabled',
  'isTouchExplorationEnabled',
  'isAccessibilityServiceEnabled',
  'isInvertColorsEnabled',
  'isGrayscaleEnabled',
  'isHighTextContrastEnabled',
];

const isOff = (answer: Answer) => answer(false);
const links = { getInitialURL: async () => null, canOpenURL: async () => true, openURL: async () => true };

/** React Native's own calls fit its own native side: those that need no answer need no name here. */
const obliging = (module: Props): Props =>
  new Proxy(module, {
    // Unknown names yield an empty function, apart from a few that must stay undefined. A made-up
    // then would make await take the module for a promise and never go on, and a made-up
    // getConstants would return nothing where an object is expected. An absent event must not look
    // like one that can be listened to. So DeviceEventManager.foo() does nothing, while
    // DeviceEventManager.onFoo is undefined.
    get: (known, name) => (name in known || typeof name === 'symbol' || /^(on[A-Z]|getConstants$|then$)/.test(name) ? known[name as string] : () => {}),
  });

/** React Native's own native modules. One that is not listed is not there. */
export function reactNativeModules(host: Host, views: Views, emit: Emit): Record<string, Props> {
  const own = host.platform === 'ios' ? modulesOfIphones(host) : modulesOfAndroid(host);
  // The platform's entries come last and would replace shared ones of the same name.
  const modules: Record<string, Props> = { ...modulesOfAll(host, views, emit), ...own };
  return Object.fromEntries(Object.entries(modules).map(([name, module]) => [name, obliging(module)]));
}

const modulesOfAll = (host: Host, views: Views, emit: Emit) => ({
  AppState: { getConstants: () => ({ initialAppState: 'active' }), getCurrentAppState: (answer: Answer) => answer({ app_state: 'active' }) },
  Appearance: { getColorScheme: () => 'light' },
  BlobModule: { getConstants: () => ({ BLOB_URI_SCHEME: 'blob', BLOB_URI_HOST: null }) },
  DeviceEventManager: {},
  ExceptionsManager: { reportException: (report: Props) => host.fault(wordsOf(report)) },
  FileReaderModule: {},
  I18nManager: { getConstants: () => ({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_US' }) },
  ImageLoader: { getSize: async () => (host.platform === 'ios' ? [100, 100] : { width: 100, height: 100 }), prefetchImage: async () => true },
  KeyboardObserver: {},
  NativeDOMCxx: createDom(views),
  NativeIdleCallbacksCxx: {
    // The callback is told that 20 ms are left however often it asks, so work that goes on until
    // its time is up has to end by itself.
    requestIdleCallback: (run: Answer) => host.setTimeout(() => run({ didTimeout: false, timeRemaining: () => 20 }), 10),
    cancelIdleCallback: host.clearTimer,
  },
  NativeMicrotasksCxx: { queueMicrotask: host.queueMicrotask },
  NativeReactNativeFeatureFlagsCxx: { ...Object.fromEntries(FLAGS.map((name) => [name, () => true])) },
  Networking: {},
  SoundManager: {},
  SourceCode: { getConstants: () => ({ scriptURL: 'file:///main.jsbundle' }) },
  StatusBarManager: { getConstants: () => ({ HEIGHT: SCREEN.insets.top }), getHeight: (answer: Answer) => answer({ height: SCREEN.insets.top }) },
  Vibration: {},
  WebSocketModule: webSockets(host, emit),
});

function modulesOfIphones(host: Host) {
  const window = { width: SCREEN.width, height: SCREEN.height, scale: 3, fontScale: 1 };
  return {
    AccessibilityManager: {
      ...Object.fromEntries(IPHONE_SETTINGS.map((name) => [`getCurrent${name}State`, isOff])),
      announceForAccessibilityWithOptions: host.announce,
    },
    AlertManager: { alertWithArgs: (alert: Props) => host.fault(`An alert: ${alert.title} ${alert.message}`) },
    DeviceInfo: { getConstants: () => ({ Dimensions: { window, screen: window } }) },
    LinkingManager: links,
    NativeAnimatedTurboModule: animations(host),
    PlatformConstants: { getConstants: () => ({ osVersion: '26.0', systemName: 'iOS', interfaceIdiom: 'phone', reactNativeVersion: REACT_NATIVE }) },
    SettingsManager: { getConstants: () => ({ settings: { AppleLocale: 'en_US', AppleLanguages: ['en-US'] } }) },
  };
}

function modulesOfAndroid(host: Host) {
  const scale = 2.75;
  // Android is told physical pixels: 393 points times 2.75 make 1080.75, and 852 make 2343, at 440
  // dpi. iPhones get points with the scale beside them.
  const window = { width: SCREEN.width * scale, height: SCREEN.height * scale, scale, fontScale: 1, densityDpi: 160 * scale };
  return {
    AccessibilityInfo: { ...Object.fromEntries(ANDROID_SETTINGS.map((name) => [name, isOff])), announceForAccessibility: host.announce },
    DeviceInfo: { getConstants: () => ({ Dimensions: { windowPhysicalPixels: window, screenPhysicalPixels: window } }) },
    DialogManagerAndroid: {
      getConstants: () => ({ buttonClicked: 'buttonClicked', dismissed: 'dismissed', buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 }),
      showAlert: (alert: Props) => host.fault(`An alert: ${alert.title} ${alert.message}`),
    },
    IntentAndroid: links,
    NativeAnimatedModule: animations(host),
    PermissionsAndroid: { checkPermission: async () => true, requestPermission: async () => 'granted' },
    PlatformConstants: { getConstants: () => ({ Version: 36, Release: '16', Model: 'Phone', uiMode: 'normal', reactNativeVersion: REACT_NATIVE }) },
  };
}

/**
 * Keeps the message, at most twelve places of the stack and at most twelve lines of the component
 * stack. Without a component stack the text ends in an empty line.
 */
function wordsOf({ message, stack = [], componentStack }: Props): string {
  const places = stack.slice(0, 12).map((at: Props) => `    at ${at.methodName} (${at.lineNumber}:${at.column})`);
  return [message, ...places, ...(componentStack ?? '').split('\n').slice(0, 12)].join('\n');
}

/** What React Native animates by itself is over when its time is. */
const animations = (host: Host) => ({
  // No steps in between are played. The end is reported after 16 ms for each frame, so 30 frames
  // finish after 480 ms, and a config without frames waits 0 ms. The value reported is the target.
  startAnimatingNode: (_id: number, _node: number, { frames = [], toValue = 0 }: Props, done: Answer) =>
    host.setTimeout(() => done({ finished: true, value: toValue }), frames.length * 16),
  getValue: (_node: number, answer: Answer) => answer(0),
});

function webSockets(host: Host, emit: Emit) {
  // Sockets by the id that comes with connect, which later calls and events carry in place of the
  // socket.
  const open = new Map<number, ReturnType<Host['connect']>>();
  return {
    // The host's event name is appended to "websocket", and the id goes along so that listeners
    // can tell the sockets apart. A null list of protocols becomes an empty one.
    connect: (url: string, protocols: string[] | null, _options: unknown, id: number) =>
      void open.set(id, host.connect(url, protocols ?? [], (event, body) => emit(`websocket${event}`, { id, ...body }))),
    // Text for an id that was never opened is dropped.
    send: (text: string, id: number) => open.get(id)?.send(text),
    close: (code: number, reason: string, id: number) => open.get(id)?.close(code, reason),
  };
}
