/*
 * Drives the looks of a voice call by hand, with no session behind it. What a call would report
 * lives in two places: the `call` object in React state, and signals and pictures in modules
 * outside of it. Buttons write to one or both, and `VoiceWindow` and `VoiceExpanded` draw from the
 * same `call` and `pictures`. As the outer state outlives the page, it is reset on the way in and
 * on the way out.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { OrbMood, VoiceCall } from '@/app-state/voice-call';
import { DEMO_PICTURES, playDemoPictures } from '@/app-state/voice-call-demo';
import { clearCallPictures, useCallPictures } from '@/app-state/voice-call-pictures';
import { captionClock, captions, micLevel, orbMood, resetCallSignals } from '@/voice/signals';
import { VoiceExpanded } from '@/voice/look/voice-expanded';
import { VoiceWindow } from '@/voice/look/voice-window';

import { Choice } from './choice';

const MOODS: readonly OrbMood[] = ['asleep', 'idle', 'listening', 'thinking', 'speaking'];
/**
 * The middle sentence has no spaces, so `speak` says it as one single word.
 */
const SAID = ['The river winds through the valley, and the hills stand around it.', '你好吗？我很好。', 'Both banks are green.'];
const WORD_MS = 320;

/**
 * The state that each new call starts from. It is copied and never changed, with only the id
 * raised.
 */
const CALL: VoiceCall = {
  id: 1,
  sessionId: null,
  sessions: null,
  phase: 'live',
  muted: false,
  orb: 'idle',
  startedAt: 0,
  threadId: null,
  notice: null,
  settled: false,
  expanded: false,
};
const PREVIEW = { preview: { title: 'Fix the build', detail: 'Running the tests', state: 'working' }, activity: { count: 1, glyph: 'hammer', text: '' } };

/** A call without a peer: its window and its stage, driven by hand. */
export default function VoicePage() {
  const [call, setCall] = useState(CALL);
  const [aside, setAside] = useState(false);
  const [leaving, setLeaving] = useState(false);
  const pictures = useCallPictures();
  // Works from the newest state and not from the rendered one, so two changes in one press don't
  // undo each other.
  const change = (changes: Partial<VoiceCall>) => setCall((now) => ({ ...now, ...changes }));
  // Resetting on entry clears what an earlier call may have left in the signals; resetting on exit
  // keeps the demo's values from a later one.
  useEffect(() => {
    resetCallSignals();
    return () => {
      resetCallSignals();
      clearCallPictures();
    };
  }, []);

  // A mood has to be set in both places, the signal and the call, or the two could show different
  // ones. The microphone level is above 0 only while listening.
  const feel = (orb: OrbMood) => {
    orbMood.set(orb);
    micLevel.set(orb === 'listening' ? 0.8 : 0);
    change({ orb });
  };
  // Shared by the window and the stage, so either can mute or end. Ending also expands, so that
  // the notice is shown on the stage; closing the stage makes the same call live again, under its
  // old id.
  const actions = {
    onMute: (muted: boolean) => change({ muted }),
    onEnd: () => change({ phase: 'ended', notice: 'The call has ended because the time for today is used up.', expanded: true }),
    onOpenPicture: () => setAside(true),
  };
  return (
    <View style={styles.page}>
      <View style={styles.row}>
        {MOODS.map((mood) => (
          <Choice key={mood} label={mood} chosen={mood === call.orb} onPress={() => feel(mood)} />
        ))}
        <Choice label="Speak" onPress={speak} />
        {DEMO_PICTURES.slice(1).map((mode) => (
          <Choice key={mode} label={`Pictures: ${mode}`} onPress={() => playDemoPictures(mode, (delay, step) => setTimeout(step, delay))} />
        ))}
        <Choice label="No pictures" onPress={clearCallPictures} />
        <Choice label="Connecting" onPress={() => change({ phase: 'connecting' })} />
        <Choice label="Coding" onPress={() => change({ sessions: call.sessions ? null : PREVIEW })} />
        <Choice label="Aside" chosen={aside} onPress={() => setAside(!aside)} />
        <Choice label="Leave" onPress={() => setLeaving(true)} />
        <Choice
          label="New call"
          onPress={() => {
            // The raised id is the key of `VoiceWindow`, which is mounted anew and forgets how it
            // was moved or hidden. `onGone` does the same once the window has left.
            setLeaving(false);
            setCall({ ...CALL, id: call.id + 1 });
          }}
        />
      </View>
      {leaving && <Text>Leaving</Text>}
      <VoiceWindow
        key={call.id}
        {...actions}
        call={call}
        pictures={pictures}
        running={!call.expanded && !aside}
        leaving={leaving}
        aside={aside}
        onGone={() => {
          setLeaving(false);
          setCall({ ...CALL, id: call.id + 1 });
        }}
        onExpand={() => change({ expanded: true })}
      />
      <VoiceExpanded
        {...actions}
        call={call}
        pictures={pictures}
        shown={call.expanded}
        aside={aside}
        onHidden={() => {}}
        onMinimize={() => change({ expanded: false })}
        onClose={() => change({ phase: 'live', notice: null, expanded: false })}
        onOpenPull={() => {}}
        drawPull={() => null}
      />
    </View>
  );
}

/** Says some sentences, a word at a time, as if they were heard from now on. */
function speak() {
  // Drops what is still queued from an earlier press, so two speeches don't mix.
  captions.clear();
  let start = 0;
  // Splits before each space and keeps it, giving "The", " river", " winds", so the pieces joined
  // together are the sentence again.
  for (const word of SAID.join(' ').split(/(?= )/)) {
    const end = start + WORD_MS;
    // Start and end count from the beginning of the speech, while the second argument is on the
    // caption clock. "The" runs from 0 to 320 and " river" from 320 to 640, each due at the
    // clock's present time plus its end.
    captions.push({ delta: word, start_ms: start, end_ms: end }, captionClock() + end);
    start = end;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 8, paddingTop: 220 },
});
