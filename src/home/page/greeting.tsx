import { useUser } from '@clerk/expo';
import IconGhost from '@tabler/icons-react-native/IconGhost';
import { useEffect, useState, type ReactNode } from 'react';
import { Platform, StyleSheet, Text, View, type TextProps, type TextStyle, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { isLaunching, LAUNCH_WORDS_MS, markLanded, useLaunching } from '@/app-state/launch';
import { TwirlMark } from '@/controls/twirl-mark';
import { Icon } from '@/foundation/icon';
import { isReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles, useColors, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { greetingParts, GREETINGS, nameToGreet, TAGLINES, type GreetingPick } from './greetings';
import { LEAVE_MS, useLineSwitch, wordsOf, type ShownLine } from './line-switch';
import { greetingEase, WipeOut, WriteIn } from './write-in';

/** The mark's width, and the height of its place. */
export const MARK_SIZE = 40;
const EYE_SIZE = 34;

/** The mark grows from this scale as it comes, and shrinks to it as it goes. */
const FAR = 0.86;
const FOCUS_MS = 800;
/** After a switch the new mark waits until the old one has nearly gone, and the words until the old ones have. */
const FOCUS_WAIT_MS = 160;
const SWITCHED_WORDS_MS = 760;

/** The mark over a line of words: a greeting, or in a temporary chat a word on its secrecy. */
export function Greeting({ pick, temporary }: { pick: GreetingPick; temporary: boolean }) {
  const styles = useStyles();
  const { user } = useUser();
  const { current, leaving, switches } = useLineSwitch(lineOf(pick, temporary, nameToGreet(user)));
  const [launchedAtMount] = useState(isLaunching);
  const isLaunchStill = useLaunching();

  const hasSwitched = switches > 0;
  const isAwaited = launchedAtMount && !hasSwitched;
  const wordsWait = isAwaited && isLaunchStill ? LAUNCH_WORDS_MS : 0;

  return (
    <View style={styles.greeting}>
      <View style={styles.mark}>
        {leaving && (
          <Focus key={`out ${switches}`} isLeaving>
            <Mark temporary={leaving.temporary} />
          </Focus>
        )}
        {isAwaited ? (
          <Landed>
            <Mark temporary={current.temporary} />
          </Landed>
        ) : (
          <Focus key={switches} delay={hasSwitched ? FOCUS_WAIT_MS : 0}>
            <Mark temporary={current.temporary} />
          </Focus>
        )}
      </View>
      <View style={styles.line}>
        <WriteIn
          key={`${switches} ${wordsOf(current)}`}
          delay={hasSwitched ? LEAVE_MS : wordsWait}
          duration={hasSwitched ? SWITCHED_WORDS_MS : undefined}
        >
          <Line {...current} />
        </WriteIn>
        {leaving && (
          <View style={styles.over}>
            <WipeOut key={switches} duration={LEAVE_MS}>
              <Line {...leaving} />
            </WipeOut>
          </View>
        )}
      </View>
    </View>
  );
}

const lineOf = ({ greeting, tagline }: GreetingPick, temporary: boolean, name: string): ShownLine => ({
  temporary,
  parts: temporary
    ? [{ text: TAGLINES[tagline] ?? '', isName: false }]
    : greetingParts(GREETINGS[greeting] ?? '', name),
});

/** Leaves no word alone on a second line. */
const evenLines: TextProps = { textBreakStrategy: 'balanced', lineBreakStrategyIOS: 'push-out' };
const evenLinesInBrowser = Platform.OS === 'web' && ({ textWrap: 'balance' } as TextStyle);

function Line({ parts }: ShownLine) {
  const styles = useStyles();
  return (
    <Text accessibilityRole="header" {...evenLines} style={[styles.words, evenLinesInBrowser, useTextHalo()]}>
      {parts.map(({ text, isName }, index) => (
        <Text key={index} style={isName && styles.name}>
          {text}
        </Text>
      ))}
    </Text>
  );
}

function Mark({ temporary }: { temporary: boolean }) {
  const { foreground } = useColors();
  return temporary ? (
    <Icon sf="eye.slash" fallback={IconGhost} size={EYE_SIZE} color={foreground} />
  ) : (
    <TwirlMark size={MARK_SIZE} color={foreground} />
  );
}

/** During the launch the mark is flying here from the splash. It shows once that has landed. */
function Landed({ children }: { children: ReactNode }) {
  const landed = useAnimatedStyle(() => ({ opacity: markLanded.get() }));
  return <Animated.View style={[layer, landed]}>{children}</Animated.View>;
}

interface FocusProps {
  children: ReactNode;
  isLeaving?: boolean;
  /** In milliseconds. */
  delay?: number;
}

/** Brings the mark in or takes it away, once. */
function Focus({ children, isLeaving = false, delay = 0 }: FocusProps) {
  const focus = useSharedValue(isLeaving || isReducedMotion() ? 1 : 0);
  useEffect(() => {
    const motion = { duration: isLeaving ? LEAVE_MS : FOCUS_MS, easing: greetingEase };
    focus.set(withDelay(delay, withTiming(isLeaving ? 0 : 1, motion)));
  }, [focus, isLeaving, delay]);
  const focused = useAnimatedStyle(() => ({
    opacity: focus.get(),
    transform: [{ scale: FAR + (1 - FAR) * focus.get() }],
  }));
  return (
    <Animated.View aria-hidden={isLeaving} pointerEvents={isLeaving ? 'none' : 'auto'} style={[layer, focused]}>
      {children}
    </Animated.View>
  );
}

const layer: ViewStyle = { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' };

const useStyles = createThemedStyles((colors) => ({
  greeting: { alignItems: 'center', gap: spacing.lg, paddingHorizontal: spacing.xl },
  mark: { width: MARK_SIZE, height: MARK_SIZE },
  line: { alignSelf: 'stretch', alignItems: 'center' },
  over: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  // Room for slanted letters, which lean over the edge.
  words: { ...typography.greeting, color: colors.foreground, textAlign: 'center', paddingHorizontal: 6 },
  name: { fontStyle: 'italic' },
}));
