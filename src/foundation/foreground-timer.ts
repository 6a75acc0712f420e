import { appState } from '@/platform/app-state';

/** Calls back after so much time in front. A phone's pages sleep while the app is behind, so that time doesn't count. */
export function afterInFront(ms: number, run: () => void): () => void {
  let left = ms;
  let began = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const finish = () => {
    unsubscribe();
    run();
  };
  const rest = () => {
    if (timer === undefined) return;
    clearTimeout(timer);
    timer = undefined;
    left -= performance.now() - began;
  };
  const follow = () => {
    if (appState.get() !== 'active') return rest();
    if (timer !== undefined) return;
    began = performance.now();
    timer = setTimeout(finish, Math.max(left, 0));
  };

  follow();
  const unsubscribe = appState.subscribe(follow);
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}
