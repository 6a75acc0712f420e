/*
 * Draws a card with a glyph, a title, a detail and, where there are any, a row of buttons. The
 * caller supplies the words and the actions, and the tone picks the glyph. A card that counts as
 * news also hands its title and detail on to be announced as urgent.
 */
import IconAlertTriangleFilled from '@tabler/icons-react-native/IconAlertTriangleFilled';
import IconHourglassEmpty from '@tabler/icons-react-native/IconHourglassEmpty';
import { Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { PillButton } from '@/controls/pill-button';
import { Surface } from '@/controls/surface';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

/**
 * The type of `tone` comes from these keys, so an entry added here is at once a tone that callers
 * can pass.
 */
const GLYPHS = {
  problem: { sf: 'exclamationmark.triangle.fill', fallback: IconAlertTriangleFilled },
  limit: { sf: 'hourglass', fallback: IconHourglassEmpty },
} as const;

export interface CardAction {
  /**
   * It is also the React key of the button, so the labels on one card must differ.
   */
  label: string;
  primary?: boolean;
  onPress: () => void;
}

interface Props {
  title: string;
  detail: string;
  tone?: keyof typeof GLYPHS;
  actions?: readonly CardAction[];
  /** It comes while the person follows the reply. */
  isNews?: boolean;
}

/** Says why a reply is not there, and what can be done. */
export function ErrorCard({ title, detail, tone = 'problem', actions = [], isNews = false }: Props) {
  const styles = useStyles();
  // Hooks can't be called conditionally, so a card that is no news passes undefined instead of
  // skipping the call.
  useAnnounced(isNews ? `${title}\n${detail}` : undefined, 'urgent');
  return (
    <Surface style={styles.card}>
      <View style={styles.glyph}>
        <Icon {...GLYPHS[tone]} size={17} ink="foregroundMuted" />
      </View>
      <View style={styles.words}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.detail}>{detail}</Text>
        {actions.length > 0 && (
          <View style={styles.actions}>
            {actions.map((action) => (
              <PillButton key={action.label} {...action} />
            ))}
          </View>
        )}
      </View>
    </Surface>
  );
}

/**
 * `flex: 1` on the words gives them the width left beside the glyph, so that long text wraps
 * inside the card.
 */
const useStyles = createThemedStyles((colors) => ({
  card: { flexDirection: 'row', alignItems: 'flex-start', gap: 10, padding: 14 },
  glyph: { paddingTop: 2 },
  words: { flex: 1 },
  title: { ...typography.subtitle, fontWeight: '500', color: colors.foreground },
  detail: { ...typography.footnote, marginTop: 2, color: colors.foregroundMuted },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 12 },
}));
