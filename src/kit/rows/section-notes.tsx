import type { ReactNode } from 'react';

import { useAnnounced } from '@/controls/form/announced';
import { useColors } from '@/foundation/theme/theme';

import { font, foregroundStyle } from '../modifiers';
import { VStack } from '../stacks';
import { Text } from '../text';
import { QUIET } from './bare-row';

const HEADER = [font({ size: 15 }), QUIET];

export const SectionHeader = ({ children }: { children?: ReactNode }) => <Text modifiers={HEADER}>{children}</Text>;

/** What stands below a section: first what went wrong, if anything did. */
export function SectionFooter({ error, children }: { error?: string | null; children?: ReactNode }) {
  const { danger } = useColors();
  useAnnounced(error, 'urgent');
  return (
    <VStack alignment="leading" spacing={6}>
      {error ? <Text modifiers={[foregroundStyle(danger)]}>{error}</Text> : null}
      {typeof children === 'string' ? <Text>{children}</Text> : children}
    </VStack>
  );
}
