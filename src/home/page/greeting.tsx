import { useUser } from '@clerk/expo';
import { useState } from 'react';
import { Platform, Text, View, type TextProps, type TextStyle } from 'react-native';

import { isLaunching, LAUNCH_WORDS_MS, useLaunching } from '@/app-state/launch';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { breaksLongWords } from '@/platform/styles';

import { GreetingMark } from './greeting-mark';
import { greetingParts, GREETINGS, nameToGreet, TAGLINES, type GreetingPick } from './greetings';
import { LEAVE_MS, useLineSwitch, lineWords, type ShownLine } from './line-switch';
import { WipeOut, WriteIn } from './write-in';

/** How long the words of the other kind of chat take to be written, once the old ones have gone. */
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
  const firstDelay = isAwaited && isLaunchStill ? LAUNCH_WORDS_MS : 0;

  return (
    <View style={styles.greeting}>
      <GreetingMark
        temporary={current.temporary}
        switches={switches}
        isOtherLeaving={leaving !== null}
        isAwaited={isAwaited}
      />
      <View style={styles.line}>
        <WriteIn
          key={`${switches} ${lineWords(current)}`}
          delay={hasSwitched ? LEAVE_MS : firstDelay}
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
    <Text
      accessibilityRole="header"
      {...evenLines}
      maxFontSizeMultiplier={PROSE_SCALE}
      style={[styles.words, evenLinesInBrowser, useTextHalo()]}
    >
      {parts.map(({ text, isName }, index) => (
        <Text key={index} style={[breaksLongWords, isName && styles.name]}>
          {text}
        </Text>
      ))}
    </Text>
  );
}

const useStyles = createThemedStyles((colors) => ({
  greeting: { alignSelf: 'stretch', alignItems: 'center', gap: spacing.lg, paddingHorizontal: spacing.xl },
  line: { alignSelf: 'stretch', alignItems: 'center' },
  over: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  words: {
    ...typography.greeting,
    ...breaksLongWords,
    color: colors.foreground,
    textAlign: 'center',
    // The sentences are English, whatever the script of the name that they may begin with.
    writingDirection: 'ltr',
    // Room for slanted letters, which lean over the edge.
    paddingHorizontal: 6,
  },
  name: { fontStyle: 'italic' },
}));
