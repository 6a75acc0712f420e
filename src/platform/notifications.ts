import { requireOptionalNativeModule } from 'expo';
import Constants from 'expo-constants';
import type { DevicePushToken, NotificationResponse } from 'expo-notifications';
import { Platform } from 'react-native';

/** Names this phone to the notification service of its maker. */
export interface DeviceToken {
  type: string;
  data: unknown;
}

interface Permission {
  status: string;
  /** Whether the system would still show its question. */
  canAskAgain: boolean;
}

/** What the sender put into a notification for the app. */
export type Payload = Readonly<Record<string, unknown>>;

export interface Tap {
  /** Tells two taps apart. */
  id: string;
  payload: Payload;
}

/** The phone's notifications, and the service that sends them to it. */
export interface Notifications {
  platform: 'ios' | 'android';
  permission(): Promise<Permission>;
  askPermission(): Promise<Permission>;
  deviceToken(): Promise<DeviceToken>;
  /** The address at the push service for a device token. */
  pushToken(device: DeviceToken): Promise<string>;
  /** The system may give the phone a new token at any time. */
  onDeviceToken(listener: (token: DeviceToken) => void): () => void;
  /** Decides for each notification that arrives while the app runs whether the phone shows it. */
  setPresentation(isShown: (payload: Payload) => boolean): () => void;
  /** The tap that started the app, if one did. */
  launchTap(): Tap | null;
  onTap(listener: (tap: Tap) => void): () => void;
  /** Takes away what the phone still shows and `isGone` names. */
  takeBack(isGone: (payload: Payload) => boolean): Promise<void>;
}

const CHANNEL = 'default';

function phoneNotifications(): Notifications | null {
  if (!requireOptionalNativeModule('ExpoPushTokenManager')) return null;
  const kit = require('expo-notifications') as typeof import('expo-notifications');

  const tapOf = ({ notification: { request, date } }: NotificationResponse): Tap => ({
    // On Android all notifications with one tag share their name.
    id: `${request.identifier} ${date}`,
    payload: request.content.data ?? {},
  });

  /** Android neither asks the person nor gives a token before the app has a channel. */
  const openChannel = async () => {
    if (Platform.OS === 'android')
      await kit.setNotificationChannelAsync(CHANNEL, { name: 'Messages', importance: kit.AndroidImportance.HIGH });
  };

  return {
    platform: Platform.OS === 'android' ? 'android' : 'ios',
    permission: () => kit.getPermissionsAsync(),
    async askPermission() {
      await openChannel();
      return kit.requestPermissionsAsync({ ios: { allowAlert: true, allowSound: true, allowBadge: false } });
    },
    async deviceToken() {
      await openChannel();
      return kit.getDevicePushTokenAsync();
    },
    async pushToken(device) {
      const projectId: string | undefined =
        Constants.expoConfig?.extra?.eas?.projectId ?? Constants.easConfig?.projectId;
      return (await kit.getExpoPushTokenAsync({ projectId, devicePushToken: device as DevicePushToken })).data;
    },
    onDeviceToken(listener) {
      const subscription = kit.addPushTokenListener(listener);
      return () => subscription.remove();
    },
    setPresentation(isShown) {
      kit.setNotificationHandler({
        handleNotification: async ({ request }) => {
          const shown = isShown(request.content.data ?? {});
          return { shouldShowBanner: shown, shouldShowList: shown, shouldPlaySound: shown, shouldSetBadge: false };
        },
      });
      return () => kit.setNotificationHandler(null);
    },
    launchTap() {
      const response = kit.getLastNotificationResponse();
      return response && tapOf(response);
    },
    onTap(listener) {
      const subscription = kit.addNotificationResponseReceivedListener((response) => listener(tapOf(response)));
      return () => subscription.remove();
    },
    async takeBack(isGone) {
      const shown = (await kit.getPresentedNotificationsAsync()).map(({ request }) => request);
      const gone = shown.filter(({ content }) => isGone(content.data ?? {}));
      await Promise.all(gone.map(({ identifier }) => kit.dismissNotificationAsync(identifier)));
    },
  };
}

let found: Notifications | null | undefined;

/** Null where the build can't receive notifications. */
export function notifications(): Notifications | null {
  if (found === undefined) found = phoneNotifications();
  return found;
}
