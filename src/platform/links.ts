import { Linking } from 'react-native';

export interface Links {
  /** Hands an address to the app that opens its kind. Rejects when there is none. */
  open(url: string): Promise<void>;
  /** Opens this app's page in the phone's settings. Never rejects. */
  openAppSettings(): Promise<void>;
}

export const links = {
  open: async (url) => void (await Linking.openURL(url)),
  openAppSettings: () => Linking.openSettings().catch(() => {}),
} satisfies Links;
