import { LoadingRow } from '@/kit/rows/plain-rows';
import { Section } from '@/kit/section';

/** Stands on a page until there is something to show, and says what keeps it. */
export const LoadingSection = ({ problem }: { problem?: string | null }) => (
  <Section>
    <LoadingRow problem={problem} />
  </Section>
);
