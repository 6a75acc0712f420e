import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';

import { Fading } from './fading';
import type { SceneKind } from './making-scenes';
import { MakingTile, SCENE_SHRINK_MS } from './making-tile';
import { Surface } from './surface';
import { SwapText } from './swap-text';

/** The widest that cards in a reply grow. */
export const OPEN_CARD_MAX_WIDTH = 400;

const TEXT_SCALE = 1.4;
const SETTLE = { duration: SCENE_SHRINK_MS };

interface OpenCardProps {
  icon: IconPair;
  title: string;
  detail: string;
  /** Opens the thing. */
  onPress?: () => void;
  /** Given while the thing is being made. */
  busy?: { label: string; scene: SceneKind };
  /** Controls at the end of the card. */
  actions?: ReactNode;
  /** The address of a picture to show in place of the glyph. */
  picture?: string;
}

/** A card for a thing that a reply has made, or is making: press it to open the thing. */
export function OpenCard({ icon, title, detail, onPress, busy, actions, picture }: OpenCardProps) {
  const styles = useStyles();
  const isNear = useRowNear();
  /** A card that was never shown while its thing was being made is drawn without motion. */
  const [settles] = useState(busy !== undefined);
  const line = busy ? busy.label : detail;

  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.985 });
  const isBusy = busy !== undefined;

  return (
    <Animated.View style={[styles.card, scaleStyle]}>
      <Surface style={styles.row}>
        {/* Lies under the rest, not around it: the card's own controls are then reached by themselves. */}
        <Pressable
          {...handlers}
          role="button"
          aria-label={line.trim() ? `${title}, ${line}` : title}
          disabled={isBusy || !onPress}
          onPress={() => {
            tapped();
            onPress?.();
          }}
          style={StyleSheet.absoluteFill}
        />
        <View aria-hidden style={styles.face}>
          <MakingTile icon={icon} scene={busy?.scene} settles={settles} picture={picture} />
          <View style={styles.words}>
            <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
              {title}
            </Text>
            <SwapText
              text={line || ' '}
              shimmer={isBusy && isNear}
              ground="surface"
              maxFontSizeMultiplier={TEXT_SCALE}
              style={styles.line}
            />
          </View>
        </View>
        {!isBusy && (actions || onPress) && (
          <Fading to={1} timing={SETTLE} still={!settles} style={styles.end}>
            {actions}
            {onPress && (
              <View style={styles.untouchable}>
                <Icon sf="arrow.up.right" fallback={IconArrowUpRight} size={16} ink="foregroundMuted" />
              </View>
            )}
          </Fading>
        )}
      </Surface>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 8, paddingRight: 14 },
  face: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'none' },
  words: { flex: 1, minWidth: 0, marginLeft: 4 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: colors.foreground },
  line: { fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
  end: { flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
}));
