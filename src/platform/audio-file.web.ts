import type { AudioStatus, OpenAudioFile } from './audio-file';

const REPORT_MS = 500;
/** What may have changed when the browser's player says one of these. */
const NEWS = ['loadeddata', 'durationchange', 'play', 'playing', 'pause', 'seeked', 'ended', 'ratechange', 'error'];

let files = 0;

export const openAudioFile = ((source) => {
  const media = new Audio(source);
  files += 1;
  let refusal: string | undefined;

  /** One that can't be played is never said to have paused. */
  const isPlaying = () => !media.paused && !media.ended && !media.error;
  const read = (): AudioStatus => ({
    currentTime: media.currentTime,
    duration: Number.isFinite(media.duration) ? media.duration : 0,
    playing: isPlaying(),
    rate: media.playbackRate,
    loaded: media.readyState >= media.HAVE_CURRENT_DATA,
    error: media.error ? media.error.message || 'It can’t be played.' : refusal,
  });
  let status = read();
  let readAt = -Infinity;
  const listeners = new Set<() => void>();
  const report = () => {
    status = read();
    readAt = performance.now();
    for (const listener of listeners) listener();
  };
  for (const name of NEWS) media.addEventListener(name, report);
  media.addEventListener('timeupdate', () => {
    if (performance.now() - readAt >= REPORT_MS) report();
  });

  return {
    id: `audio-${files}`,
    status: () => status,
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    isPlaying,
    play() {
      media.play().catch((error: unknown) => {
        // A pause that comes first ends it too.
        if (error instanceof DOMException && error.name === 'AbortError') return;
        refusal = String(error);
        report();
      });
    },
    pause: () => media.pause(),
    seekTo(seconds) {
      media.currentTime = seconds;
    },
    remove() {
      listeners.clear();
      for (const name of NEWS) media.removeEventListener(name, report);
      media.removeAttribute('src');
      media.load();
    },
  };
}) satisfies OpenAudioFile;
