import { useState } from 'react';
import type { RefreshControlProps } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { RefreshControl } from '@/platform/refresh-control';

interface RefreshingProps extends Partial<RefreshControlProps> {
  refresh: () => Promise<unknown>;
}

/** Pull to refresh. The scroll view that it is given to hands it further props. */
export function Refreshing({ refresh, ...given }: RefreshingProps) {
  const { foreground, sheetCard } = useColors();
  const [isRefreshing, setIsRefreshing] = useState(false);
  const run = () => {
    const end = () => setIsRefreshing(false);
    setIsRefreshing(true);
    // Pages tell of a failure themselves.
    refresh().then(end, end);
  };
  return (
    <RefreshControl
      {...given}
      refreshing={isRefreshing}
      onRefresh={run}
      tintColor={foreground}
      colors={[foreground]}
      progressBackgroundColor={sheetCard}
    />
  );
}
