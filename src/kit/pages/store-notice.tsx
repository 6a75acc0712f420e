import { frame, padding } from '../modifiers';
import { ProgressView } from '../progress-view';
import { Unavailable } from '../rows/plain-rows';
import { VStack } from '../stacks';

const WIDE = frame({ maxWidth: Infinity });
const LOADING = [WIDE, padding({ top: 96 })];
const NOTICE = [WIDE, padding({ top: 40 })];

/** Stands in place of a list that is loading. */
export const StoreLoading = () => (
  <VStack modifiers={LOADING}>
    <ProgressView />
  </VStack>
);

interface StoreNoticeProps {
  title: string;
  description?: string;
  /** The name of a symbol. */
  symbol: string;
  onRetry?: () => void;
}

/** Stands in place of a list that is empty or has failed. */
export const StoreNotice = (notice: StoreNoticeProps) => (
  <VStack modifiers={NOTICE}>
    <Unavailable {...notice} />
  </VStack>
);
