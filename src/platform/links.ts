import { Linking } from 'react-native';

export interface Links {
  /** Hands an address to the app that opens its kind. Rejects when there is none. */
  open(url: string): Promise<void>;
  /** Whether the app has a page in the phone's settings. */
  hasAppSettings: boolean;
  /** Opens that page. Never rejects. */
  openAppSettings(): Promise<void>;
}

export const links = {
  open: async (url) => void (await Linking.openURL(url)),
  hasAppSettings: true,
  openAppSettings: () => Linking.openSettings().catch(() => {}),
} satisfies Links;
