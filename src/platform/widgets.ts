import type { LiveActivityComponent } from 'expo-widgets';

/** Something on the lock screen and in the island at the top of the screen that changes while it is shown. */
export interface LiveActivity<Props extends object> {
  getId(): string;
  /** The system greys it out after `staleDate`. */
  update(props: Props, staleDate: Date): Promise<void>;
  end(dismissal: 'immediate'): Promise<void>;
  /** The token with which the backend can change this activity. */
  getPushToken(): Promise<string | null>;
  addPushTokenListener(listener: (event: { pushToken: string }) => void): { remove(): void };
}

export interface LiveActivityFactory<Props extends object> {
  /** A tap on the activity opens `link`. */
  start(props: Props, link: string, staleDate: Date): LiveActivity<Props>;
  /** Those of this kind that are shown now. */
  getInstances(): LiveActivity<Props>[];
}

export interface WidgetKit {
  /** The address of a folder that the activities can read too. */
  widgetsDirectory: string | null;
  createLiveActivity<Props extends object>(
    name: string,
    layout: LiveActivityComponent<Props>,
  ): LiveActivityFactory<Props>;
  /** The token with which the backend can start an activity. */
  addPushToStartTokenListener(listener: (event: { activityPushToStartToken: string }) => void): { remove(): void };
  /** Hears of taps on the buttons of an activity; `target` names the button. */
  addUserInteractionListener(listener: (event: { target: string }) => void): { remove(): void };
}

/** Throws in a build without widgets: ask `hasWidgets` first. */
export const loadWidgetKit = (): WidgetKit => require('expo-widgets') as typeof import('expo-widgets');
