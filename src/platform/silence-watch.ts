const LOOK_EVERY_MS = 500;

/**
 * Notices that a microphone has fallen dead: on iPhones a phone call, an alarm or a new headset ends its sound without
 * a word. Calls `onSilence` when none has come for a second since the last.
 */
export function watchForSilence(onSilence: () => void) {
  let isNew = false;
  let silentLooks = 0;
  let timer: ReturnType<typeof setInterval> | undefined;
  const stop = () => clearInterval(timer);

  // Two looks: after one that came late, because the app was busy, what was heard meanwhile is still to arrive.
  const look = () => {
    silentLooks = isNew ? 0 : silentLooks + 1;
    isNew = false;
    if (silentLooks < 2) return;
    stop();
    onSilence();
  };

  return {
    heard() {
      isNew = true;
      timer ??= setInterval(look, LOOK_EVERY_MS);
    },
    stop,
  };
}
