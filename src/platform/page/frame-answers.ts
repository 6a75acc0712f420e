/** Asks a frame whether it still runs, and its answer. */
const CALLS = 'korvuCalling';
const IS_THERE = 'korvuThere';

const LOOK_MS = 5000;
const SILENT_LOOKS = 2;

/** Runs in the frame. */
export const THERE_ANSWER = `addEventListener('message', ({ source, data }) => {
  if (source === parent && data?.${CALLS}) parent.postMessage({ ${IS_THERE}: true }, '*');
});`;

/** A page with a script that never ends also keeps the browser from loading the app anew. To be called with a frame that answers. */
export function watchAnswers(frame: HTMLIFrameElement, onSilent: () => void): () => void {
  const stop = new AbortController();
  let silent = 0;
  const timer = setInterval(() => {
    // Nobody is in a hurry behind other windows.
    if (document.hidden) silent = 0;
    else if (silent === SILENT_LOOKS) onSilent();
    silent += 1;
    frame.contentWindow?.postMessage({ [CALLS]: true }, '*');
  }, LOOK_MS);
  window.addEventListener('message', ({ source, data }) => {
    if (source === frame.contentWindow && data?.[IS_THERE]) silent = 0;
  }, stop);
  return () => {
    clearInterval(timer);
    stop.abort();
  };
}
