/*
 * Gives fixed or very simple answers for Expo's modules, keyed by module name, for `createExpo` to
 * put on the native side. Random bytes and digests come from the host, and the platform decides a
 * few answers. Secrets live in a map made at each call, so a new phone starts with none.
 */
import type { Behaviour } from './expo';
import { SharedObject } from './shared-object';
import { SCREEN } from './screen-size';
import type { Host } from './types';

const EXPO_CONFIG = { name: 'Korvu', slug: 'korvu', scheme: 'korvu', version: '1.0.0', extra: { router: { root: 'src/routes' } } };

const LOCALE = {
  languageTag: 'en-US',
  languageCode: 'en',
  regionCode: 'US',
  decimalSeparator: '.',
  digitGroupingSeparator: ',',
  textDirection: 'ltr',
  measurementSystem: 'us',
  temperatureUnit: 'fahrenheit',
};

/**
 * Serves for both asking and looking up the permission, so the app finds it granted from the
 * start.
 */
const granted = async () => ({ status: 'granted', granted: true, canAskAgain: true, expires: 'never' });

/** What Expo's own modules answer to the app. */
export function expoModules({ platform, random, digest }: Host): Record<string, Behaviour> {
  const secrets = new Map<string, string>();
  // Elsewhere than on iOS the manifest is handed over as JSON text, and the glass module gets no
  // answers, since spreading false adds nothing.
  const isIos = platform === 'ios';

  // Holds one value for the app. Setting it tells no listener.
  class ObservableState extends SharedObject {
    #value: unknown;
    constructor(value: unknown) {
      super();
      this.#value = value;
    }
    getValue() {
      return this.#value;
    }
    setValue(value: unknown) {
      this.#value = value;
    }
  }

  return {
    ExponentConstants: {
      module: {
        manifest: isIos ? EXPO_CONFIG : JSON.stringify(EXPO_CONFIG),
        executionEnvironment: 'standalone',
        statusBarHeight: SCREEN.insets.top,
        sessionId: 'session',
        platform: { [platform]: {} },
      },
    },
    ExpoApplication: { module: { applicationId: 'app.korvu.mobile', nativeApplicationVersion: '1.0.0', nativeBuildVersion: '1' } },
    ExpoClipboard: { module: { setStringAsync: async () => true } },
    ExpoCrypto: {
      module: {
        getRandomValues: random,
        // The result is written into the caller's array, which must be long enough: `set` throws a
        // RangeError otherwise.
        digest: (algorithm: string, into: Uint8Array, data: Uint8Array) => into.set(digest(algorithm, data)),
      },
    },
    ExpoLocalization: {
      module: {
        getLocales: () => [LOCALE],
        getCalendars: () => [{ calendar: 'gregory', timeZone: 'UTC', uses24hourClock: true, firstWeekday: 1 }],
      },
    },
    ExpoNotificationPermissionsModule: { module: { getPermissionsAsync: granted, requestPermissionsAsync: granted } },
    ExpoNotificationsEmitter: { module: { getLastNotificationResponse: () => null } },
    ExpoPushTokenManager: {
      module: {
        async getDevicePushTokenAsync() {
          // Being in an async function, this rejects the promise and doesn't throw at the call.
          throw new Error('This phone gets no notifications.');
        },
      },
    },
    ExpoSecureStore: {
      module: {
        // A missing key gives null, not undefined, while a kept empty string comes back as it is.
        getValueWithKeySync: (key: string) => secrets.get(key) ?? null,
        getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
        // The value comes before the key here, the other way round from what `Map.set` takes.
        setValueWithKeySync: (value: string, key: string) => void secrets.set(key, value),
        setValueWithKeyAsync: async (value: string, key: string) => void secrets.set(key, value),
        deleteValueWithKeyAsync: async (key: string) => void secrets.delete(key),
      },
    },
    ExpoUI: { classes: { ObservableState } },
    ExpoUpdates: { module: { isEnabled: false, isEmbeddedLaunch: true, initialContext: {} } },
    ...(isIos && {
      ExpoGlassEffect: { module: { isLiquidGlassAvailable: true, isGlassEffectAPIAvailable: true } },
    }),
  };
}
