/*
 * Draws a pull request's card as one pressable surface with a mark, a title, a line of facts and a
 * chevron. The card passes through `useHeardPull` first, so newer news replaces what was written,
 * and then through `pullPreview`, which settles the words. The resulting kind picks the icon and
 * ink from `LOOKS`. What a press does is left to the caller.
 */
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconGitMerge from '@tabler/icons-react-native/IconGitMerge';
import IconGitPullRequest from '@tabler/icons-react-native/IconGitPullRequest';
import IconGitPullRequestClosed from '@tabler/icons-react-native/IconGitPullRequestClosed';
import IconGitPullRequestDraft from '@tabler/icons-react-native/IconGitPullRequestDraft';
import { View, Text } from 'react-native';

import { GlassSurface } from '@/controls/glass-surface';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { PressableScale } from '@/controls/pressable-scale';
import { Icon, type IconPair } from '@/foundation/icon';
import { withAlpha, type Scheme } from '@/foundation/theme/palettes';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { PullCard } from '@/message/pull-card';
import { MiddleText } from '@/platform/middle-text';

import { LineCounts } from '../line-counts';
import { useHeardPull } from './heard-pulls';
import { pullPreview, type PullKind } from './preview';

/**
 * Caps how far the phone's text size enlarges the texts here, and is handed on to the line counts
 * as well.
 */
const TEXT_SCALE = 1.3;
const CARD_RADIUS = 16;

const PULL_REQUEST: IconPair = { sf: 'arrow.triangle.pull', fallback: IconGitPullRequest };

/**
 * The record type demands an entry for each kind and an ink for each scheme, so a new kind fails
 * to compile until it has a look.
 */
const LOOKS: Record<PullKind, { icon: IconPair } & Record<Scheme, string>> = {
  open: { icon: PULL_REQUEST, light: '#09734e', dark: '#61d4a6' },
  draft: { icon: { sf: 'circle.dashed', fallback: IconGitPullRequestDraft }, light: '#62646d', dark: '#c1c3cd' },
  merged: { icon: { sf: 'arrow.triangle.merge', fallback: IconGitMerge }, light: '#7540bf', dark: '#c4a4ff' },
  closed: { icon: { sf: 'xmark.circle', fallback: IconGitPullRequestClosed }, light: '#b03236', dark: '#ff8c90' },
  reported: { icon: PULL_REQUEST, light: '#215fbc', dark: '#89baff' },
};

interface PullCardFaceProps {
  pull: PullCard;
  open: () => void;
}

/** What a pull request is about and how it stood when it was last heard of. */
export function PullCardFace({ pull, open }: PullCardFaceProps) {
  const styles = useStyles();
  // The order matters: a draft heard to be open must change before the preview, or its label, ink
  // and spoken sentence would still say draft.
  const { kind, label, title, source, added, removed, description } = pullPreview(useHeardPull(pull));
  // Once the icon is taken out, only the light and dark inks remain, so the theme's scheme can
  // index them directly.
  const { icon, ...inks } = LOOKS[kind];
  const ink = inks[useTheme().scheme];
  // Shared by the number and the label, which stay on one line each, while the title may take two.
  const line = { numberOfLines: 1, maxFontSizeMultiplier: TEXT_SCALE };
  return (
    <View style={styles.frame}>
      <PressableScale scaleTo={0.985} accessibilityLabel={description} onPress={open}>
        <GlassSurface radius={CARD_RADIUS} interactive style={styles.card}>
          <View style={[styles.mark, { backgroundColor: withAlpha(ink, 0.1) }]}>
            <Icon {...icon} size={20} color={ink} />
          </View>
          <View style={styles.body}>
            <Text numberOfLines={2} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
              {title}
            </Text>
            <View style={styles.facts}>
              <MiddleText maxFontSizeMultiplier={TEXT_SCALE} style={[styles.fact, styles.source]}>
                {source}
              </MiddleText>
              <Text {...line} style={styles.fact}>{`#${pull.number}`}</Text>
              <Text {...line} style={[styles.fact, { color: ink }]}>
                {label}
              </Text>
              <LineCounts added={added} removed={removed} size={12} textScale={TEXT_SCALE} />
            </View>
          </View>
          <Icon sf="chevron.right" fallback={IconChevronRight} size={16} ink="foregroundMuted" />
        </GlassSurface>
      </PressableScale>
    </View>
  );
}

/**
 * The body takes the width that the mark and chevron leave. Within the facts, the source is the
 * part set to shrink, and the row wraps when the facts still do not fit.
 */
const useStyles = createThemedStyles((colors) => ({
  frame: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH },
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  mark: { width: 38, height: 38, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  body: { flex: 1, minWidth: 0, gap: 2 },
  title: { ...typography.subtitle, fontWeight: '600', color: colors.foreground },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  fact: { ...typography.footnote, color: colors.foregroundMuted },
  source: { flexShrink: 1, minWidth: 0 },
}));
