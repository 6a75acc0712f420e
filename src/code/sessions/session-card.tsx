import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Fading } from '@/controls/fading';
import { GlassSurface } from '@/controls/glass-surface';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { clamp } from '@/foundation/clamp';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';

import { FootText, SESSION_TEXT_SCALE } from './session-pieces';
import { SESSION_FACE } from './use-session-face';

export const SESSION_CARD_RADIUS = 18;

const HEAD = 38;
const FOOT = 34;
const PADDING = { top: 12, between: 8, bottom: 8 } as const;
const COME = { duration: 230 };

interface Props {
  loading?: boolean;
  face?: ReactNode;
  title?: string;
  detail?: string;
  time?: ReactNode;
  mark?: ReactNode;
  foot?: ReactNode;
  actions?: ReactNode;
  onOpen?: () => void;
  accessibilityLabel?: string;
}

/** The frame of a code session's card. It is as high while it loads as afterwards. */
export function SessionCard({ loading = false, onOpen, accessibilityLabel, ...content }: Props) {
  const scale = clamp(useWindowDimensions().fontScale, 1, SESSION_TEXT_SCALE);
  const head = Math.ceil(HEAD * scale);
  const foot = Math.ceil(FOOT * scale);
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.985 });
  const canOpen = !loading && onOpen !== undefined;

  return (
    <Animated.View style={[styles.card, { minHeight: PADDING.top + head + PADDING.between + foot + PADDING.bottom }, scaleStyle]}>
      <GlassSurface radius={SESSION_CARD_RADIUS} style={StyleSheet.absoluteFill} />
      {/* Lies under the rest, not around it: the card's own buttons are then reached by themselves. */}
      <Pressable
        {...handlers}
        accessible
        role={loading ? 'progressbar' : canOpen ? 'button' : 'group'}
        aria-busy={loading}
        aria-label={loading ? 'Loading code session' : accessibilityLabel}
        disabled={!canOpen}
        onPress={() => {
          tapped();
          onOpen?.();
        }}
        style={StyleSheet.absoluteFill}
      />
      {!loading && (
        <Fading to={1} timing={COME} style={styles.content}>
          <Content {...content} head={head} footHeight={foot} />
        </Fading>
      )}
    </Animated.View>
  );
}

interface ContentProps extends Pick<Props, 'face' | 'title' | 'detail' | 'time' | 'mark' | 'foot' | 'actions'> {
  head: number;
  footHeight: number;
}

function Content({ face, title, detail, time, mark, foot, actions, head, footHeight }: ContentProps) {
  const themed = useStyles();
  return (
    <>
      <View aria-hidden style={[styles.head, { height: head }]}>
        <View style={styles.face}>{face}</View>
        <View style={styles.words}>
          <Text numberOfLines={1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={themed.title}>
            {title}
          </Text>
          {detail ? <FootText text={detail} /> : null}
        </View>
        {(time || mark) && (
          <View style={styles.end}>
            {time}
            {mark}
          </View>
        )}
      </View>
      <View style={themed.line} />
      <View style={[styles.foot, { minHeight: footHeight }]}>
        <View style={styles.footWords}>{foot}</View>
        {actions}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH },
  content: {
    flexGrow: 1,
    paddingTop: PADDING.top,
    paddingBottom: PADDING.bottom,
    paddingHorizontal: 14,
    pointerEvents: 'box-none',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, pointerEvents: 'none' },
  face: { width: SESSION_FACE, height: SESSION_FACE },
  words: { flex: 1, minWidth: 0 },
  end: { minWidth: 68, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 6 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 10, pointerEvents: 'box-none' },
  footWords: { flex: 1, minWidth: 0, overflow: 'hidden', pointerEvents: 'none' },
});

const useStyles = createThemedStyles((colors) => ({
  title: { fontSize: 15, lineHeight: 20, fontWeight: '500', color: colors.foreground },
  line: {
    height: StyleSheet.hairlineWidth,
    marginTop: PADDING.between / 2,
    marginBottom: PADDING.between / 2 - StyleSheet.hairlineWidth,
    backgroundColor: colors.hairline,
  },
}));
