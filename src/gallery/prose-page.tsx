/*
 * Plays a sample or typed text as if a reply were arriving, to show how Prose draws unfinished
 * Markdown. useStream counts how many characters have arrived, the page cuts the text at that
 * count, and Reply turns file mentions into chips before drawing. The text is live as long as the
 * count is below its length. Controls change the text, the speed or the count, and all drawing
 * follows from those.
 */
import { useEffect, useState } from 'react';
import { ScrollView, TextInput, View } from 'react-native';

import { beginningOf } from '@/foundation/beginning-of';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { HighlightHost } from '@/home/highlight-host';
import { showAlert } from '@/platform/alert';
import { chipLabel, fileMentions } from '@/prose/file-mentions';
import { withoutOpenPath } from '@/prose/open-path';
import { GrowingProseFiles, type ProseFiles } from '@/prose/prose-files';
import { Prose } from '@/prose/reply-prose';

import { Choice } from './choice';
import { SAMPLES } from './prose-samples';

/** Characters a second. */
const SPEEDS = [60, 250, 1000, 5000] as const;
/** Replies arrive in deliveries about this far apart. */
const DELIVERY_MS = 50;
/**
 * Goes into both fileMentions and chipLabel, so that finding mentions and labelling them work with
 * one measure.
 */
const CHIP_ROOM = 24;

type Sample = keyof typeof SAMPLES;

/** Plays a text as a reply that streams in. */
export default function ProsePage() {
  const styles = useStyles();
  // Keeps its value while the text is edited. A sample shows as chosen only while the text still
  // equals it, but codeAnswer goes by this name alone.
  const [sample, setSample] = useState<Sample>('Everything');
  const [text, setText] = useState<string>(SAMPLES.Everything);
  const [isWriting, setIsWriting] = useState(false);
  const [speed, setSpeed] = useState<number>(SPEEDS[1]);
  const stream = useStream(text, speed);

  // Starts over after the text is swapped, so that a count reached in the old text does not show
  // that much of the new one at once.
  const choose = (name: Sample) => {
    setSample(name);
    setText(SAMPLES[name]);
    stream.start();
  };

  return (
    <View style={styles.page}>
      <View style={styles.controls}>
        {(Object.keys(SAMPLES) as Sample[]).map((name) => (
          <Choice key={name} label={name} chosen={name === sample && text === SAMPLES[name]} onPress={() => choose(name)} />
        ))}
        <Choice label="Own text" chosen={isWriting} onPress={() => setIsWriting(!isWriting)} />
      </View>
      <View style={styles.controls}>
        <Choice label={stream.isPlaying ? 'Pause' : 'Play'} onPress={stream.toggle} />
        <Choice label="Step" onPress={stream.step} />
        <Choice label="Restart" onPress={stream.start} />
        <Choice label="All" onPress={stream.finish} />
        {SPEEDS.map((each) => (
          <Choice key={each} label={`${each}/s`} chosen={each === speed} onPress={() => setSpeed(each)} />
        ))}
      </View>
      {isWriting && (
        <TextInput multiline value={text} onChangeText={setText} aria-label="Text to play" style={styles.field} />
      )}
      <ScrollView testID="reply" contentContainerStyle={styles.reply}>
        <Reply
          id={String(stream.run)}
          text={beginningOf(text, stream.shown)}
          live={stream.shown < text.length}
          codeAnswer={sample === 'Review text'}
        />
      </ScrollView>
      <HighlightHost />
    </View>
  );
}

interface ReplyProps {
  id: string;
  text: string;
  live: boolean;
  codeAnswer: boolean;
}

/**
 * While more is to come, the text passes through withoutOpenPath before mentions are looked for;
 * once all has arrived it is used whole. The Markdown and the files come from the same call, so
 * the targets in one match the keys of the other.
 */
function Reply({ id, text, live, codeAnswer }: ReplyProps) {
  const { markdown, files } = fileMentions(live ? withoutOpenPath(text) : text, CHIP_ROOM);
  const proseFiles: ProseFiles = {
    // A target that fileMentions did not list gives undefined, which is handed on as it is.
    find(target) {
      const file = files.get(target);
      return file && { ...file, label: chipLabel(file, CHIP_ROOM) };
    },
    // Does nothing, so a mentioned file gets its chip without a look at whether it exists.
    check() {},
    open: (file) => showAlert('Open', file.path),
  };
  return (
    <GrowingProseFiles files={proseFiles}>
      <Prose id={id} text={markdown} live={live} reveal={live} codeAnswer={codeAnswer} />
    </GrowingProseFiles>
  );
}

/** How much of a text has arrived. */
function useStream(text: string, speed: number) {
  const [run, setRun] = useState(0);
  const [shown, setShown] = useState(0);
  const [isPlaying, setIsPlaying] = useState(true);
  const { length } = text;
  // Characters for each delivery: 60 a second gives 3, and 250 gives 12.5, rounded to 13. The
  // lower bound of 1 keeps a very low speed from rounding to 0 and standing still.
  const portion = Math.max(1, Math.round((speed * DELIVERY_MS) / 1000));
  // Reaching the end stops the timer but leaves isPlaying set, so typing more text afterwards lets
  // the playback go on by itself.
  const isMoving = isPlaying && shown < length;

  useEffect(() => {
    if (!isMoving) return;
    // Counts on from the state's latest value, which is why shown is no dependency and the timer
    // need not restart at each delivery. A new speed or length does replace it.
    const timer = setInterval(() => setShown((before) => Math.min(before + portion, length)), DELIVERY_MS);
    return () => clearInterval(timer);
  }, [isMoving, portion, length]);

  return {
    run,
    shown,
    isPlaying: isMoving,
    toggle: () => setIsPlaying(!isPlaying),
    // Pauses first, or the running timer would add its own portions to the step.
    step() {
      setIsPlaying(false);
      setShown(Math.min(shown + portion, length));
    },
    start() {
      // The run becomes the id that Prose receives, so the same text played twice comes under two
      // ids.
      setRun(run + 1);
      setShown(0);
      setIsPlaying(true);
    },
    finish: () => setShown(length),
  };
}

const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1 },
  controls: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
  field: {
    ...typography.footnote,
    height: 160,
    margin: spacing.sm,
    padding: spacing.sm,
    borderRadius: radius.card,
    backgroundColor: colors.surface,
    color: colors.foreground,
  },
  reply: { padding: spacing.lg, paddingBottom: 120 },
}));
