import { StyleSheet } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { foregroundStyle, frame, padding } from '@/kit/modifiers';
import { Rectangle } from '@/kit/shapes';

import { GUTTER, ROW_GAP, ROW_TILE } from './layout';

const LINE = frame({ height: StyleSheet.hairlineWidth });
const FROM_NAMES = padding({ leading: GUTTER + ROW_TILE + ROW_GAP });

/** A thin line between rows, in line with their names. */
export function FolderRule() {
  const { hairline } = useColors();
  return <Rectangle modifiers={[foregroundStyle(hairline), LINE, FROM_NAMES]} />;
}
