/*
 * Presses the buttons of the audio view while a fake player takes the place of the phone's. Each
 * file that the view opens lands in a shared list, with a log of its seeks and its removal, and a
 * test can report a new time on it as the player would. A shared flag makes play throw. Both are
 * reset before each test, and whatever still plays is stopped, since the session isn't bound to
 * one render.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import type { AudioFile, AudioStatus } from '@/platform/audio-file';

import { AudioFileView } from './audio-file-view';
import { startPlaying, stopWhatPlays } from './player-session';

const opened: { source: string; file: AudioFile; report: (change: Partial<AudioStatus>) => void; log: string[] }[] = [];
let refuses = false;

vi.mock('@/platform/audio-mode', () => ({ setAudioMode: async () => {} }));
vi.mock('@/platform/audio-file', () => ({
  openAudioFile(source: string) {
    let status: AudioStatus = { currentTime: 0, duration: 60, playing: false, rate: 1, loaded: true };
    const listeners = new Set<() => void>();
    const log: string[] = [];
    // Replaces the status instead of changing it in place: useSyncExternalStore compares by
    // identity and would miss a change within the same object.
    const report = (change: Partial<AudioStatus>) => {
      status = { ...status, ...change };
      for (const listener of listeners) listener();
    };
    const file: AudioFile = {
      id: `${opened.length}`,
      status: () => status,
      subscribe(listener) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      isPlaying: () => status.playing,
      play() {
        if (refuses) throw new Error('A phone call has the sound.');
        report({ playing: true });
      },
      pause: () => report({ playing: false }),
      seekTo: (seconds) => log.push(`to ${seconds}`),
      remove: () => log.push('removed'),
    };
    opened.push({ source, file, report, log });
    return file;
  },
}));

const song = (name: string) => ({ url: `https://a.b/${name}`, source: `https://a.b/${name}`, name, host: 'a.b' });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

beforeEach(() => {
  refuses = false;
  opened.length = 0;
  act(stopWhatPlays);
});

it('plays one file at a time', () => {
  render([song('one.mp3'), song('two.mp3')].map((media) => <AudioFileView key={media.url} media={media} />));
  press('Play one.mp3');
  act(() => opened[0]?.report({ currentTime: 15 }));
  expect(screen.getByText('0:15')).toBeTruthy();
  press('Play two.mp3');
  expect(opened.map(({ source, log }) => [source, log])).toEqual([
    ['https://a.b/one.mp3', ['removed']],
    ['https://a.b/two.mp3', []],
  ]);
  expect(screen.queryByText('0:15')).toBeNull();
  // Only a view that has a stage offers the full player, so two cards show one button.
  expect(screen.getAllByRole('button', { name: 'Open the player' })).toHaveLength(1);

  // The session is shared with other media, so a film takes the sound from the file just as a
  // second song does.
  act(() => startPlaying('a film'));
  expect(opened[1]?.log).toEqual(['removed']);
  expect(screen.queryByRole('button', { name: /^Pause/ })).toBeNull();
});

it('says that the phone refuses to play, and tries again with the next press', () => {
  render(<AudioFileView media={song('one.mp3')} />);
  refuses = true;
  press('Play one.mp3');
  expect(screen.getByText('Couldn’t play this file')).toBeTruthy();
  expect(opened[0]?.log).toEqual(['removed']);

  refuses = false;
  press('Play one.mp3');
  expect(screen.queryByText('Couldn’t play this file')).toBeNull();
  press('Pause one.mp3');
  refuses = true;
  // This press resumes the file that is already loaded, and its play throws. No third file is
  // opened: the two come from the first two presses.
  press('Play one.mp3');
  expect(screen.getByText('Couldn’t play this file')).toBeTruthy();
  expect(opened).toHaveLength(2);
});

// A file begins anew within 0.5 seconds of its end, here from 59.5 on. At 59.6 a seek to 0 comes
// before play; at 59.4 the file plays on from where it was.
it.each([
  [59.6, ['to 0']],
  [59.4, []],
])('paused at %d of 60 seconds', (currentTime, log) => {
  render(<AudioFileView media={song('one.mp3')} />);
  press('Play one.mp3');
  press('Pause one.mp3');
  act(() => opened[0]?.report({ currentTime }));
  press('Play one.mp3');
  expect(opened[0]?.log).toEqual(log);
});
