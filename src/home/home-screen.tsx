import { View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

export function HomeScreen() {
  const styles = useStyles();
  return <View style={styles.page} />;
}

const useStyles = createThemedStyles((colors) => ({ page: { flex: 1, backgroundColor: colors.background } }));
