/*
 * Draws a muted heading over a section of a list, with its sizes and paddings taken from the
 * shared list metrics.
 */
import { Text } from 'react-native';

import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';

import { HEADING, ROW } from './list-metrics';

interface Props {
  label: string;
  /** Nothing stands above it. */
  leading: boolean;
}

export function SectionHeading({ label, leading }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  return (
    <Text role="heading" style={[styles.heading, leading && styles.leading, halo]}>
      {label}
    </Text>
  );
}

/**
 * `leading` changes only the top padding, and works because it follows `heading` in the style
 * array.
 */
const useStyles = createThemedStyles((colors) => ({
  heading: {
    fontSize: HEADING.size,
    lineHeight: HEADING.line,
    paddingHorizontal: ROW.gutter,
    paddingTop: HEADING.between,
    paddingBottom: HEADING.bottom,
    color: colors.foregroundMuted,
  },
  leading: { paddingTop: HEADING.top },
}));
