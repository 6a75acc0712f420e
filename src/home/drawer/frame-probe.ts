import { useFrameCallback, useSharedValue, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

/** A development build with this setting logs how smoothly the home screen's motions ran. */
const IS_ON = process.env.EXPO_PUBLIC_FRAME_PROBE === '1';

/** A motion is over after so many frames without one. */
const STILL = 8;
/** In milliseconds. */
const LATE = 20;

/** The frames of the script thread during the motion under way. */
let scriptFrames: number[] = [];
let watch = 0;

function startWatching() {
  cancelAnimationFrame(watch);
  scriptFrames = [];
  let last: number | undefined;
  const count = (now: number) => {
    if (last !== undefined) scriptFrames.push(now - last);
    last = now;
    watch = requestAnimationFrame(count);
  };
  watch = requestAnimationFrame(count);
}

function report(name: string, from: number, to: number, frames: number[]) {
  cancelAnimationFrame(watch);
  console.warn(`[${name}] ${to < from ? 'out' : 'away'} · ui ${summary(frames)} · js ${summary(scriptFrames)}`);
}

const summary = (frames: readonly number[]) =>
  `${frames.length} frames, ${frames.filter((ms) => ms > LATE).length} late, worst ${Math.round(Math.max(0, ...frames))}ms`;

export function useFrameProbe(name: string, value: SharedValue<number>): void {
  const state = useSharedValue({ last: -1, isMoving: false, from: 0, still: 0, frames: [] as number[] });
  useFrameCallback(({ timeSincePreviousFrame }) => {
    const now = value.get();
    const { last, isMoving, from, still, frames } = state.get();
    const moved = last >= 0 && Math.abs(now - last) > 0.0001;
    if (!isMoving) {
      if (moved) scheduleOnRN(startWatching);
      state.set({ last: now, isMoving: moved, from: last, still: 0, frames: [] });
      return;
    }
    const all = [...frames, timeSincePreviousFrame ?? 0];
    const stillFor = moved ? 0 : still + 1;
    const isOver = stillFor === STILL;
    if (isOver) scheduleOnRN(report, name, from, now, all.slice(0, -STILL));
    state.set({ last: now, isMoving: !isOver, from, still: isOver ? 0 : stillFor, frames: all });
  }, IS_ON);
}
