import { ActivityIndicator, StyleSheet } from 'react-native';

import { useLateWords } from '@/foundation/backend/use-late-words';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { PageMessage } from '../page-message';

/** Stands until a project, or a part of it, has come. */
export function ProjectWaits({ notLoaded }: { /** Says so of what is waited for. */ notLoaded: string }) {
  const { foregroundMuted } = useColors();
  const late = useLateWords();
  if (late) return <PageMessage fill={false} title={notLoaded} detail={late} />;
  return <ActivityIndicator accessibilityLabel="Loading" color={foregroundMuted} style={styles.spinner} />;
}

const styles = StyleSheet.create({ spinner: { marginTop: spacing.xxl } });
