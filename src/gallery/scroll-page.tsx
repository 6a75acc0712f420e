/*
 * Runs a made-up chat through the app's scrolling, windowing and message flights, with rows whose
 * heights are known. ScrollPage chooses length, reply size and tiles, and Thread joins the rows
 * from useThread to the scroll hooks. On a send, Composer measures where the draft stands, adds
 * the rows and launches a flight under the new row's key; that row finds its flight by the key
 * when it first renders, and the reply below waits for it to land. Rows reach the viewport and the
 * flight functions through TranscriptHostContext.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, Text, TextInput, View, type HostInstance } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { FlightTile } from '@/chat/flights/flight-tile';
import { FlyingRow } from '@/chat/flights/flying-row';
import { useFlights } from '@/chat/flights/use-flights';
import { useTranscriptScroll } from '@/chat/scroll/transcript-scroll';
import { EarlierMessages } from '@/chat/transcript/earlier-messages';
import { JumpDock } from '@/chat/transcript/jump-to-end';
import { useWindow, useWindowUpkeep } from '@/chat/transcript/use-window';
import { autoScrollPref } from '@/app-state/transcript-prefs';
import { flightFill } from '@/flights/flight-curves';
import { FlightWords } from '@/flights/flight-words';
import { FLIGHT_LANDS_MS, launchFlight, peekFlight, REPLY_BEAT_MS } from '@/flights/flights';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useStore } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { ChatScrollRow, ChatScrollView, type RowLayout } from '@/platform/chat-scroll-view';
import { windowRectNow } from '@/platform/view-rects';
import { TranscriptHostContext, useTranscriptHost } from '@/reply/transcript-host';
import { createViewport, useNear } from '@/reply/viewport';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { Choice } from './choice';

/**
 * Height of the bar laid over the top. The scroll hook's inset, the content's padding and the
 * place of EarlierMessages all use it, so the first row can clear the bar.
 */
const BAR = 48;
/**
 * Height of the composer laid over the bottom, used as the scroll hook's inset and as the offset
 * of the jump button.
 */
const DOCK = 64;
/**
 * Both the field's vertical padding and the offset of a launched text; if the two differed, the
 * flight would start beside the words.
 */
const FIELD_PAD = 8;
const SMALL_TILE = 28;
/** The stand-in reply grows by a line this often, in milliseconds. */
const LINE_MS = 80;
const LINES = { Short: 4, Long: 60 };
/**
 * Each colour also serves as name, id and React key of its tile, so no colour may appear twice.
 */
const TILES = ['coral', 'teal'];

/** A transcript of plain rows, for looking at how it moves. */
export default function ScrollPage() {
  const styles = useStyles();
  const [length, setLength] = useState(500);
  const [lines, setLines] = useState(LINES.Long);
  // Part of Thread's key. Raising it mounts a new Thread, so pressing the length that is already
  // chosen opens the chat afresh too.
  const [opening, setOpening] = useState(0);
  const [hasTiles, setHasTiles] = useState(false);
  // This is the app's own preference, not a copy for this page, so the Follow choice changes it
  // for everything that reads it.
  const follows = useStore(autoScrollPref);
  const open = (next: number) => {
    setLength(next);
    setOpening(opening + 1);
  };
  return (
    <View style={styles.page}>
      <Thread key={opening} length={length} lines={lines} tiles={hasTiles ? TILES : []} />
      <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.bar} contentContainerStyle={styles.choices}>
        {[0, 5, 500].map((each) => (
          <Choice key={each} label={`Open ${each}`} chosen={each === length} onPress={() => open(each)} />
        ))}
        {Object.entries(LINES).map(([name, each]) => (
          <Choice key={name} label={name} chosen={each === lines} onPress={() => setLines(each)} />
        ))}
        <Choice label="Follow" chosen={follows} onPress={() => autoScrollPref.set(!follows)} />
        <Choice label="Tiles" chosen={hasTiles} onPress={() => setHasTiles(!hasTiles)} />
      </ScrollView>
    </View>
  );
}

interface ThreadProps {
  /** How many rows it opens with. */
  length: number;
  /** How long its replies become. */
  lines: number;
  /** Colours of what is attached to the next message. */
  tiles: readonly string[];
}

function Thread({ length, lines, tiles }: ThreadProps) {
  const styles = useStyles();
  const { rows, isWriting, send } = useThread(length, lines);
  const [viewport] = useState(createViewport);
  // Lets the scroll hook ask about the present state through a callback. The layout effect below
  // refreshes it after each commit and stands before the scroll hooks, because effects of one
  // component run in the order in which they are declared.
  const writing = useRef(isWriting);
  useLayoutEffect(() => {
    writing.current = isWriting;
  });

  const shown = useWindow({ rows, opensHidden: false, viewport });
  const scroll = useTranscriptScroll({
    topInset: BAR,
    bottomInset: DOCK,
    draftHeight: 0,
    keyboardOffset: 0,
    underSlide: false,
    openedOnSend: false,
    onNearTop: shown.request,
    replyWriting: () => writing.current,
    viewport,
  });
  const { attach, pageRef } = scroll;
  useWindowUpkeep(shown, scroll);
  const { launchWaiting, requestFlight, holdReply } = useFlights(scroll, useReducedMotion());
  // Has no dependency list, so it runs after every commit of Thread. React runs the layout effects
  // of children first, so what a new row asks for in its own comes before this.
  useLayoutEffect(launchWaiting);

  // Rows before start are not mounted. The room view follows the drawn rows and so has the child
  // index drawn.length: while pinned to the end with no reply being written, the scroll view holds
  // on to that view, otherwise to the rows from index 0 on.
  const drawn = rows.slice(shown.start);
  // Opened rows have keys such as row-5, so there is nothing to anchor until the first send.
  const lastSent = rows.findLast(({ message }) => message.role === 'user' && message.id.startsWith('sent'));
  return (
    <View style={styles.thread}>
      <View ref={pageRef} collapsable={false} style={styles.thread}>
        <TranscriptHostContext value={{ viewport, requestFlight, holdReply, showTurnOf() {}, replyFinished() {} }}>
          <ChatScrollView
            ref={attach}
            {...scroll.listProps}
            testID="transcript"
            keyboardOffset={0}
            maintainVisibleContentPosition={{ minIndexForVisible: scroll.pinEnd && !isWriting ? drawn.length : 0 }}
            contentContainerStyle={styles.content}
          >
            {drawn.map((row, index) => (
              <Row
                key={row.key}
                row={row}
                answers={row.message.role === 'assistant' ? (drawn[index - 1]?.key ?? null) : null}
                onPlaced={row === lastSent ? scroll.anchorAt : null}
              />
            ))}
            <Animated.View style={[styles.room, scroll.roomStyle]} />
          </ChatScrollView>
        </TranscriptHostContext>
        {shown.indicator.mounted && <EarlierMessages top={BAR} opacity={shown.indicator.opacity} />}
      </View>
      <JumpDock visible={scroll.awayFromEnd} onPress={scroll.jumpToEnd} bottom={DOCK} keyboardOffset={0} />
      <Composer tiles={tiles} onSend={send} />
    </View>
  );
}

interface RowProps {
  row: DrawnRow;
  /** The row that a reply answers. */
  answers: string | null;
  /**
   * Set for the latest sent message and null for the rest, so the layout of that one row sets the
   * scroll anchor.
   */
  onPlaced: ((key: string, y: number) => void) | null;
}

function Row({ row, answers, onPlaced }: RowProps) {
  const { viewport } = useTranscriptHost();
  // Looked up once and kept. If the row turned from FlyingRow into ChatScrollRow when its flight
  // ended, React would mount the message anew.
  const [flight] = useState(() => peekFlight(row.key));
  const isHeld = useHeld(answers);
  // Filled by onLayout and read through useNear, so a new layout causes no render by itself.
  const place = useRef<RowLayout>(null);
  const isNear = useNear(viewport, place);
  const onLayout = (layout: RowLayout) => {
    place.current = layout;
    onPlaced?.(row.key, layout.y);
  };

  // A flying message counts as near without asking the viewport.
  if (flight) {
    return <FlyingRow flight={flight} onLayout={onLayout} draw={(progress) => <Message row={row} isNear progress={progress} />} />;
  }
  // A held reply still has its row, which is laid out without a message in it until the hold ends.
  return <ChatScrollRow onLayout={onLayout}>{!isHeld && <Message row={row} isNear={isNear} progress={null} />}</ChatScrollRow>;
}

/** Whether a reply waits for the flight of the message that it answers. */
function useHeld(answers: string | null) {
  const { holdReply } = useTranscriptHost();
  // Decided at the first render, so a reply does not flash up before it is held back. A row that
  // answers nothing, or whose message has no flight, starts free.
  const [isHeld, setIsHeld] = useState(() => answers !== null && peekFlight(answers) !== null);
  useLayoutEffect(() => {
    if (!isHeld || answers === null) return;
    // Called by the end of the hold or by the timer, whichever comes first, so a reply appears
    // even if no word of the landing arrives. The cleanup withdraws both, and since nothing sets
    // isHeld to true again, a released reply stays visible.
    const release = () => setIsHeld(false);
    const unhold = holdReply(answers, release);
    const timer = setTimeout(release, FLIGHT_LANDS_MS + REPLY_BEAT_MS);
    return () => {
      unhold();
      clearTimeout(timer);
    };
  }, [answers, holdReply, isHeld]);
  return isHeld;
}

interface MessageProps {
  row: DrawnRow;
  isNear: boolean;
  /**
   * Null for a message that stands still.
   */
  progress: SharedValue<number> | null;
}

function Message({ row, isNear, progress }: MessageProps) {
  const styles = useStyles();
  const { message } = row;
  const { id, content } = message;
  // Each line gets its own Text, with the index as key, since a growing reply adds lines at its
  // end. Replies out of the viewport's reach are dimmed, which makes the work of useNear visible.
  if (message.role === 'assistant') {
    return (
      <View testID={id} style={[styles.reply, !isNear && styles.far]}>
        {content.split('\n').map((line, index) => (
          <Text key={index} style={styles.line}>
            {line}
          </Text>
        ))}
      </View>
    );
  }
  return (
    <View style={styles.sent}>
      {message.attachments?.length ? (
        <View style={styles.tiles}>
          {message.attachments.map(({ name }, index) => (
            <FlightTile key={name} index={index}>
              <View style={[styles.tile, { backgroundColor: name }]} />
            </FlightTile>
          ))}
        </View>
      ) : null}
      <View testID={id} style={styles.bubble}>
        <Fill progress={progress} />
        <FlightWords>
          <Text style={styles.line}>{content}</Text>
        </FlightWords>
      </View>
    </View>
  );
}

function Fill({ progress }: Pick<MessageProps, 'progress'>) {
  const styles = useStyles();
  // Without a flight the bubble is fully filled. During one, progress is read inside the animated
  // style, so the fill follows it without rendering the message again.
  const filling = useAnimatedStyle(() => ({ opacity: progress ? flightFill(progress.get()) : 1 }));
  return <Animated.View style={[styles.fill, filling]} />;
}

interface ComposerProps {
  tiles: readonly string[];
  /**
   * Returns the key of the new row, under which the flight is launched.
   */
  onSend: (text: string, tiles: readonly string[]) => string;
}

function Composer({ tiles, onSend }: ComposerProps) {
  const styles = useStyles();
  const [draft, setDraft] = useState('');
  const field = useRef<TextInput>(null);
  const tray = useRef<View>(null);
  // The order matters. The places are measured before the draft is cleared, and the flight is
  // launched in the same handler that adds the row: React renders after the handler, so the row's
  // single lookup already finds it. An empty draft is sent as Hello.
  const send = () => {
    const text = windowRectNow(field.current as unknown as HostInstance);
    // The tray is mounted only with tiles; without it the flight gets an empty list. Otherwise
    // each tile starts one tile width after the one before, the second 28 to the right of the
    // tray's edge.
    const first = tray.current && windowRectNow(tray.current);
    const key = onSend(draft || 'Hello', tiles);
    launchFlight(key, {
      text: text && { ...text, x: text.x + spacing.md, y: text.y + FIELD_PAD },
      tiles: first ? tiles.map((_, index) => ({ ...first, x: first.x + index * SMALL_TILE, width: SMALL_TILE })) : [],
    });
    setDraft('');
  };
  return (
    <View style={styles.dock}>
      {tiles.length > 0 && (
        <View ref={tray} style={styles.tray}>
          {tiles.map((tile) => (
            <View key={tile} style={[styles.smallTile, { backgroundColor: tile }]} />
          ))}
        </View>
      )}
      <TextInput ref={field} aria-label="Message" value={draft} onChangeText={setDraft} onSubmitEditing={send} style={styles.field} />
      <Pressable role="button" onPress={send} style={styles.send}>
        <Text style={styles.sendLabel}>Send</Text>
      </Pressable>
    </View>
  );
}

/**
 * Line counts for the opened replies, taken by row index. Replies have odd indexes and the list
 * has seven entries, so indexes 1, 3, 5, 7, 9, 11 and 13 give 3, 2, 1, 1, 7, 12 and 5 lines before
 * the pattern repeats. An even number of entries would leave half of them unused.
 */
const HEIGHTS = [1, 3, 7, 2, 12, 1, 5];

/**
 * The key doubles as the message id, which Thread relies on to recognise sent messages. User
 * messages carry attachments and replies carry phases, as their types differ.
 */
function createRow(key: string, role: 'user' | 'assistant', content: string, tiles: readonly string[] = []): DrawnRow {
  const common = { id: key, content, createdAt: 0 };
  const attachments = tiles.map((name) => ({ id: name, name, size: 0, type: 'image/png' }));
  return {
    key,
    message: role === 'user' ? { ...common, role, attachments } : { ...common, role, phases: [] },
    streamId: null,
  };
}

const linesOf = (count: number) => Array.from({ length: count }, (_, line) => `Line ${line + 1}`).join('\n');

/**
 * Indexes start at 0 and names at 1: a length of 5 gives row-1 to row-5, with replies at row-2 and
 * row-4. A length of 0 gives an empty thread.
 */
function createRows(length: number): DrawnRow[] {
  return Array.from({ length }, (_, index) => {
    const isReply = index % 2 === 1;
    const words = isReply ? linesOf(HEIGHTS[index % HEIGHTS.length]!) : `Message ${index + 1}`;
    return createRow(`row-${index + 1}`, isReply ? 'assistant' : 'user', words);
  });
}

/** A thread whose replies write themselves. */
function useThread(length: number, lines: number) {
  const [rows, setRows] = useState(() => createRows(length));
  // Starts equal to lines, so a newly opened thread is not writing. The timer replaces the last
  // row and therefore needs one to exist.
  const [written, setWritten] = useState(lines);
  const isWriting = written < lines;

  useEffect(() => {
    if (!isWriting) return;
    // Each tick changes written, which runs the effect again and sets the next timer. After a
    // send, the text goes from Thinking to one line after 80 ms, and a long reply of 60 lines is
    // done after about 4.8 seconds.
    const timer = setTimeout(() => {
      setWritten(written + 1);
      // Keeps the key of the replaced row, so the reply grows in place instead of being mounted
      // again at every line.
      setRows((all) => all.with(-1, createRow(all.at(-1)!.key, 'assistant', linesOf(written + 1))));
    }, LINE_MS);
    return () => clearTimeout(timer);
  }, [isWriting, written]);

  const send = (text: string, tiles: readonly string[]) => {
    // The thread only grows, so numbers taken from its length do not repeat: after opening 5 rows
    // come sent-6 and reply-7, then sent-8 and reply-9.
    const key = `sent-${rows.length + 1}`;
    // Message and reply are added together, so the reply is last when writing starts. A send
    // during a reply leaves that one at the lines it has.
    setRows([...rows, createRow(key, 'user', text, tiles), createRow(`reply-${rows.length + 2}`, 'assistant', 'Thinking')]);
    setWritten(0);
    return key;
  };
  return { rows, isWriting, send };
}

/**
 * The negative margin of room takes back the gap that content puts before it, so the room adds
 * just its own height. The bar and the dock lie over the list, so changes to their heights belong
 * in BAR and DOCK.
 */
const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1, backgroundColor: colors.background },
  thread: { flex: 1 },
  bar: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: BAR,
    backgroundColor: colors.glassFill,
  },
  choices: { alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.sm },
  content: { gap: spacing.xl, paddingTop: BAR + spacing.sm, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
  room: { marginTop: -spacing.xl, pointerEvents: 'none' },
  reply: { borderRadius: radius.card, padding: spacing.sm, backgroundColor: colors.secondary },
  far: { opacity: 0.4 },
  sent: { alignItems: 'flex-end', gap: spacing.sm },
  tiles: { flexDirection: 'row', gap: spacing.sm },
  tile: { width: 96, height: 96, borderRadius: radius.card },
  tray: { flexDirection: 'row' },
  smallTile: { width: SMALL_TILE, height: SMALL_TILE, borderRadius: 8 },
  bubble: { paddingHorizontal: 14, paddingVertical: 9 },
  fill: { position: 'absolute', inset: 0, borderRadius: 20, backgroundColor: colors.bubble },
  line: { ...typography.body, color: colors.foreground },
  dock: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    height: DOCK,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
  },
  field: {
    ...typography.body,
    flex: 1,
    minWidth: 0,
    height: 40,
    paddingVertical: FIELD_PAD,
    paddingHorizontal: spacing.md,
    borderRadius: 20,
    color: colors.foreground,
    backgroundColor: colors.surface,
  },
  send: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm, borderRadius: 20, backgroundColor: colors.primary },
  sendLabel: { ...typography.label, color: colors.primaryForeground },
}));
