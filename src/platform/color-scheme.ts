import { Appearance } from 'react-native';

/** The light or dark look that is in force, and the app's say in it. */
export interface ColorScheme {
  /** The phone's scheme, or the one that the app forces. */
  get(): 'light' | 'dark';
  /** Forces a scheme on the app; null leaves the phone's own in force. Listeners of `watch` may not hear of it. */
  force(scheme: 'light' | 'dark' | null): void;
  /** Calls the listener when the phone's scheme changes, until the returned function is called. */
  watch(listener: () => void): () => void;
}

export const colorScheme = {
  get: () => (Appearance.getColorScheme() === 'dark' ? 'dark' : 'light'),
  force: (scheme) => Appearance.setColorScheme(scheme ?? 'unspecified'),
  watch(listener) {
    const subscription = Appearance.addChangeListener(listener);
    return () => subscription.remove();
  },
} satisfies ColorScheme;
