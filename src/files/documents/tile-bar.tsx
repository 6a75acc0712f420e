import { Text, View } from 'react-native';

import type { SceneKind } from '@/controls/making-scenes';
import { MakingTile } from '@/controls/making-tile';
import { SwapText } from '@/controls/swap-text';
import type { IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';

const TEXT_SCALE = 1.3;

interface Props {
  icon: IconPair;
  title: string;
  detail?: string;
  /** Says that the thing is being made. */
  busyLine?: string;
  scene?: SceneKind;
  /** The icon pops in when the scene ends. */
  settles: boolean;
}

/** The foot of a card for something that a reply makes. */
export function TileBar({ icon, title, detail, busyLine, scene, settles }: Props) {
  const styles = useStyles();
  const isNear = useRowNear();
  return (
    <View style={styles.bar}>
      <MakingTile icon={icon} scene={scene} settles={settles} size={22} glyph={16} bare ink="foregroundMuted" />
      <View style={styles.words}>
        <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
          {title}
        </Text>
        <SwapText
          text={busyLine || detail || ' '}
          shimmer={busyLine !== undefined && isNear}
          ground="surface"
          maxFontSizeMultiplier={TEXT_SCALE}
          style={styles.line}
        />
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 12, paddingVertical: 10 },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '500', color: colors.foreground },
  line: { fontSize: 12.5, lineHeight: 16, color: colors.foregroundMuted },
}));
