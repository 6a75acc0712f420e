/*
 * Gives each kind of artifact its filled icon, as a symbol name with a Tabler component for
 * fallback.
 */
import IconAppWindowFilled from '@tabler/icons-react-native/IconAppWindowFilled';
import IconChartAreaFilled from '@tabler/icons-react-native/IconChartAreaFilled';
import IconFileCodeFilled from '@tabler/icons-react-native/IconFileCodeFilled';
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';
import IconLayoutGridFilled from '@tabler/icons-react-native/IconLayoutGridFilled';

import type { IconPair } from '@/foundation/icon';
import type { ArtifactDescription } from '@/message/artifacts';

/**
 * The record is keyed by the whole union of kinds, so a kind added there won't compile until it
 * has an icon here, and lookups need no default.
 */
export const ARTIFACT_ICONS: Readonly<Record<ArtifactDescription['kind'], IconPair>> = {
  document: { sf: 'doc.text.fill', fallback: IconFileTextFilled },
  code: { sf: 'curlybraces.square.fill', fallback: IconFileCodeFilled },
  visual: { sf: 'chart.bar.fill', fallback: IconChartAreaFilled },
  page: { sf: 'macwindow', fallback: IconAppWindowFilled },
  app: { sf: 'square.grid.2x2.fill', fallback: IconLayoutGridFilled },
};
