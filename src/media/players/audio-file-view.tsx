/*
 * Ties one sound file to the playback session and draws it as a card and, once expanded, as a
 * full-screen player too. Both faces share the file, start and resume, but each builds its own
 * controls from the status that LiveStatus reads. A report of the player therefore redraws the
 * faces and not the view around them.
 */
import { useState } from 'react';

import { enterPlaybackMode } from '@/app-state/audio-modes';
import type { AudioFile } from '@/platform/audio-file';

import type { LinkedMedia } from '../linked-media';
import { AudioCard } from './audio-card';
import { LiveStatus, useAudioFileControls, type AudioView } from './audio-controls';
import { FullAudioFile } from './full-audio-file';
import { FullPlayer, type PlayerArea } from './full-player';
import { audioFileFor, releaseAudioFile, useHeldAudioFile } from './held-audio';
import { useMediaPlayer } from './use-media-player';

interface Props {
  media: Pick<Extract<LinkedMedia, { kind: 'audio' }>, 'url' | 'title' | 'source' | 'name' | 'host'>;
}

interface FaceProps extends AudioView {
  title: string;
  detail: string;
}

/** A sound file that a reply links to or has made. */
export function AudioFileView({ media: { url, source, title: given, name, host } }: Props) {
  const player = useMediaPlayer(releaseAudioFile);
  const { owner, stage } = player;
  const held = useHeldAudioFile(owner);
  // Without a stage the file counts as none, so the next press goes through start instead of
  // resuming.
  const file = stage ? held : null;
  const [refused, setRefused] = useState(false);

  const resume = (loaded: AudioFile) => {
    try {
      loaded.play();
    } catch {
      // In the midst of a phone call, for one. The next press loads the file anew.
      setRefused(true);
      player.stop();
    }
  };
  const start = () => {
    setRefused(false);
    enterPlaybackMode();
    // Lets go of the file held so far, perhaps one that failed, before a new one is asked for.
    releaseAudioFile(owner);
    const loaded = audioFileFor(owner, source);
    // Has to come before resume: if the phone refuses, resume stops the session, and a later play
    // would set it going again.
    player.play();
    resume(loaded);
  };

  const title = given ?? name;
  const face = { file, refused, start, resume, title, detail: `${host} · Audio` };
  return (
    <>
      <LiveStatus file={file}>
        {(status) => <InlineAudio {...face} status={status} onExpand={stage ? player.expand : undefined} />}
      </LiveStatus>
      {stage === 'full' && (
        <FullPlayer title={title} site={host} page={url} onClose={player.collapse}>
          {(area) => <LiveStatus file={file}>{(status) => <StageAudio {...face} status={status} area={area} />}</LiveStatus>}
        </FullPlayer>
      )}
    </>
  );
}

/**
 * A component of its own, so that the hooks behind the controls run beneath LiveStatus, with each
 * report.
 */
const InlineAudio = ({ title, detail, onExpand, ...view }: FaceProps & { onExpand?: () => void }) => (
  <AudioCard title={title} detail={detail} controls={useAudioFileControls(view)} onExpand={onExpand} />
);

const StageAudio = ({ title, detail, area, ...view }: FaceProps & { area: PlayerArea }) => (
  <FullAudioFile title={title} detail={detail} controls={useAudioFileControls(view)} area={area} />
);
