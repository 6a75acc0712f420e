import { useColors } from '@/foundation/theme/theme';
import {
  accessibilityLabel,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  monospacedDigit,
  padding,
  progressViewStyle,
} from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { HStack, Spacer, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { GUTTER } from './layout';
import { useStorageLine, type LibraryUsage } from './use-library-usage';

const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const COLUMN = [WIDE, padding({ horizontal: GUTTER, top: 14, bottom: 6 })];
const WORDS = font({ textStyle: 'subheadline' });

/** How full the library is. */
export function StorageLine({ usage }: { usage: LibraryUsage | null }) {
  const { foregroundSoft, foregroundMuted } = useColors();
  const line = useStorageLine(usage);
  if (!usage || !line) return null;
  const { words, share } = line;
  return (
    <VStack alignment="leading" spacing={8} modifiers={COLUMN}>
      <HStack modifiers={[WIDE]}>
        <Text modifiers={[WORDS, foregroundStyle(foregroundSoft), monospacedDigit(), lineLimit(1)]}>{words}</Text>
        <Spacer />
        {!usage.indexed && (
          <Text modifiers={[WORDS, foregroundStyle(foregroundMuted), lineLimit(1)]}>Finding your files…</Text>
        )}
      </HStack>
      {share !== null && (
        <ProgressView value={share} modifiers={[progressViewStyle('linear'), accessibilityLabel(`Storage: ${words}`)]} />
      )}
    </VStack>
  );
}
