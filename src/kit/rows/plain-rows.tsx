import type { ReactNode } from 'react';

import { useAnnounced } from '@/controls/form/announced';

import { Button } from '../button';
import { ContentUnavailableView } from '../content-unavailable-view';
import { LabeledContent } from '../labeled-content';
import { frame, lineLimit } from '../modifiers';
import { ProgressView } from '../progress-view';
import { HStack } from '../stacks';
import { Text } from '../text';
import { QUIET } from './bare-row';
import { usePageLateWords } from './page-late-words';

const WIDE = [frame({ maxWidth: Infinity })];
const QUIET_WORDS = [QUIET];
const QUIET_LINE = [QUIET, lineLimit(1)];

/** Stands until there is something to show. What keeps it takes the spinner's place. */
export function LoadingRow({ problem }: { problem?: string | null }) {
  const late = usePageLateWords(!problem);
  const words = problem ?? late;
  useAnnounced(words, 'urgent');
  if (words) return <StaticRow>{words}</StaticRow>;
  return (
    <HStack modifiers={WIDE}>
      <ProgressView />
    </HStack>
  );
}

export const StaticRow = ({ children }: { children?: ReactNode }) => <Text modifiers={QUIET_WORDS}>{children}</Text>;

export const FactRow = ({ label, value }: { label: string; value: string }) => (
  <LabeledContent label={label}>
    <Text modifiers={QUIET_LINE}>{value}</Text>
  </LabeledContent>
);

interface UnavailableProps {
  title: string;
  description?: string;
  /** The name of a symbol. */
  symbol: string;
  onRetry?: () => void;
}

/** Stands in place of what a page would show. */
export const Unavailable = ({ title, description, symbol, onRetry }: UnavailableProps) => (
  <ContentUnavailableView
    title={title}
    description={description}
    systemImage={symbol}
    actions={onRetry && <Button label="Try again" onPress={onRetry} />}
  />
);
