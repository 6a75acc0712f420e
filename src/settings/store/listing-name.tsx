import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import type { StoreEntry } from '@/store/entries';
import { KIND_LABELS } from '@/store/kinds';
import { VerifiedSeal } from '@/store/verified-seal';

/** What an entry is about in a list, or at least what kind of thing it is. */
export const aboutLine = ({ description, kind }: StoreEntry) => description || KIND_LABELS[kind];

/** An entry's name in a list. Apps are what one expects there, so only a skill says what it is. */
export function ListingName({ entry: { name, verified, kind } }: { entry: StoreEntry }) {
  const styles = useStyles();
  return (
    <View style={styles.line}>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {verified && <VerifiedSeal size={14} />}
      {kind === 'skill' && (
        <Text numberOfLines={1} style={styles.tag}>
          {KIND_LABELS.skill}
        </Text>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 21, fontWeight: '600', color: colors.foreground },
  tag: {
    flexShrink: 0,
    paddingHorizontal: 7,
    paddingVertical: 1,
    borderRadius: 9,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '600',
    color: colors.foregroundSoft,
    backgroundColor: colors.hover,
  },
}));
