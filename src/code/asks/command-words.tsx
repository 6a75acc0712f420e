import { memo, useMemo } from 'react';

import { MONO } from '@/foundation/theme/mono';
import { ColouredRuns } from '@/prose/code-block';
import { codeRuns } from '@/prose/highlight';
import { useInk } from '@/prose/inks';
import { SelectableText } from '@/prose/selectable-text';
import { DENSE_SCALE } from '@/prose/text-shapes';

const STYLE = { fontFamily: MONO, fontSize: 12.5, lineHeight: 19, writingDirection: 'ltr' } as const;

/** A line for the shell in its colours, or plain when it is too long for that. */
export const CommandWords = memo(function CommandWords({ command }: { command: string }) {
  const inks = useInk();
  const runs = useMemo(() => codeRuns(command, 'shell'), [command]);
  return (
    <SelectableText scale={DENSE_SCALE} style={[STYLE, inks.text]}>
      {runs ? <ColouredRuns runs={runs} palette={null} /> : command}
    </SelectableText>
  );
});

/** A path and the like. */
export function PlainDetail({ children }: { children: string }) {
  const inks = useInk();
  return (
    <SelectableText scale={DENSE_SCALE} style={[STYLE, inks.text]}>
      {children}
    </SelectableText>
  );
}
