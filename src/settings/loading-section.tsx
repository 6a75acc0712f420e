import { useLateWords } from '@/foundation/backend/use-late-words';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

/** Stands on a page until there is something to show, and says what keeps it. */
export function LoadingSection({ problem }: { problem?: string | null }) {
  const late = useLateWords();
  return (
    <Section footer={<SectionFooter error={problem ?? late} />}>
      <LoadingRow />
    </Section>
  );
}
