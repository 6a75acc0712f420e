import { VOICE_RETURN_URL } from '@/app-state/voice-call-link';
import { hasWidgets } from '@/platform/capabilities';
import { hasActivityOrbs } from '@/platform/korvu-voice';
import { loadWidgetKit, type LiveActivity, type LiveActivityFactory, type WidgetKit } from '@/platform/widgets';

import { activityProps, HANG_UP_TARGET, looksSame, type VoiceActivityProps, type VoiceActivityState } from './voice-activity-state';
import { voiceCallActivity } from './voice-call-layout';
import { placeWhiteMark } from './white-mark';

/** The system allows few changes. */
const UPDATE_EVERY_MS = 1000;

/** The system greys out what has not changed for so long. No call lasts as long. */
const STALE_AFTER_MS = 12 * 60 * 60_000;

const staleDate = () => new Date(Date.now() + STALE_AFTER_MS);

export interface VoiceActivity {
  update(state: VoiceActivityState): void;
  end(): void;
}

let kit: WidgetKit | null | undefined;
let factory: LiveActivityFactory<VoiceActivityProps> | null = null;

function widgetKit(): WidgetKit | null {
  if (kit !== undefined) return kit;
  try {
    kit = hasWidgets() ? loadWidgetKit() : null;
  } catch (error) {
    console.warn('Live Activities couldn’t load, so calls won’t show one.', error);
    kit = null;
  }
  return kit;
}

function activities(): LiveActivityFactory<VoiceActivityProps> | null {
  try {
    factory ??= widgetKit()?.createLiveActivity('VoiceCall', voiceCallActivity) ?? null;
  } catch (error) {
    console.warn('Couldn’t set up the call’s Live Activity.', error);
  }
  return factory;
}

/** Null in a build whose activity shows the orb itself. */
const markOfActivity = async (): Promise<string | null> =>
  hasActivityOrbs() ? null : placeWhiteMark(widgetKit()?.widgetsDirectory ?? null);

/** Has what the activity needs ready by the time the call is live. */
export function prepareVoiceActivity(): void {
  if (widgetKit()) void markOfActivity();
}

/** Shows the call on the lock screen. Null where that can't be. */
export async function startVoiceActivity(state: VoiceActivityState): Promise<VoiceActivity | null> {
  const made = activities();
  if (!made) return null;
  const mark = await markOfActivity();
  try {
    return follow(made.start(activityProps(state, mark), VOICE_RETURN_URL, staleDate()), state, mark);
  } catch (error) {
    console.warn('The call’s Live Activity didn’t start.', error);
    return null;
  }
}

function follow(activity: LiveActivity<VoiceActivityProps>, first: VoiceActivityState, mark: string | null): VoiceActivity {
  let sent = first;
  let sentAt = performance.now();
  let pending = first;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;

  function send() {
    timer = undefined;
    if (looksSame(pending, sent)) return;
    sent = pending;
    sentAt = performance.now();
    activity
      .update(activityProps(sent, mark), staleDate())
      .catch((error: unknown) => console.warn('Couldn’t update the call’s Live Activity.', error));
  }

  return {
    update(state) {
      if (isOver) return;
      pending = state;
      timer ??= setTimeout(send, Math.max(0, sentAt + UPDATE_EVERY_MS - performance.now()));
    },
    end() {
      if (isOver) return;
      isOver = true;
      clearTimeout(timer);
      activity.end('immediate').catch((error: unknown) => console.warn('Couldn’t end the call’s Live Activity.', error));
    },
  };
}

/** Those of an app that was stopped in the middle of a call. */
export function endLeftoverVoiceActivities(): void {
  try {
    for (const activity of activities()?.getInstances() ?? []) activity.end('immediate').catch(() => undefined);
  } catch (error) {
    console.warn('Couldn’t clear an old call’s Live Activity.', error);
  }
}

/** Hears of the activity's End button until the returned function is called. */
export function listenForActivityHangUp(onHangUp: () => void): () => void {
  const taps = widgetKit()?.addUserInteractionListener(({ target }) => {
    if (target === HANG_UP_TARGET) onHangUp();
  });
  return () => taps?.remove();
}
