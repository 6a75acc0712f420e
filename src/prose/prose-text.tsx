import type { Token } from 'marked';
import { memo, useContext, useEffect, useReducer } from 'react';
import type { TextStyle } from 'react-native';

import { FadeFrame, type FadeClock } from './fade-clock';
import { useInk } from './inks';
import { inlineWalk, renderInline } from './inline-runs';
import { hasOwnLines } from './markup-text';
import { ProseFilesContext } from './prose-files';
import { SelectableText } from './selectable-text';
import { roleScale, roleShape, type TextRole } from './text-shapes';

interface Props {
  tokens: readonly Token[] | undefined;
  role: TextRole;
  /** For text whose links keep to a colour; they show no site icons then. */
  linkColor?: string;
  soft?: boolean;
  align?: TextStyle['textAlign'];
  /** Fades in what is new. */
  fade?: FadeClock;
  /** The place of the text within the prose. */
  fadeKey?: string;
}

const LEVELS: readonly TextRole[] = ['h1', 'h2', 'h3', 'h4'];

/** Least time between two drawings of a text whose words fade. */
const FADE_STEP_MS = 30;

/** Inline tokens as one native text. */
export const ProseText = memo(function ProseText(props: Props) {
  // The walk counts characters and the clock takes note of words while the text is drawn.
  'use no memo';
  const { tokens, role, linkColor, soft = false, align, fade, fadeKey = '' } = props;
  const ink = useInk();
  const files = useContext(ProseFilesContext);
  const [, drawAgain] = useReducer((drawings: number) => drawings + 1, 0);

  const frame = fade ? new FadeFrame(fade, fadeKey, performance.now()) : null;
  const walk = inlineWalk(ink, role, frame, files);
  walk.linkColor = linkColor;
  walk.ownLines = hasOwnLines(tokens ?? []);
  const runs = renderInline(tokens, walk);
  frame?.finish(walk.offset);

  useEffect(() => (frame?.moving ? afterFrames(FADE_STEP_MS, drawAgain) : undefined));

  const unknown = walk.unknown.join('\n');
  useEffect(() => {
    if (files && unknown) files.check(unknown.split('\n'));
  }, [files, unknown]);

  return (
    <SelectableText
      scale={roleScale(role)}
      level={LEVELS.indexOf(role) + 1 || undefined}
      style={[
        roleShape(role),
        role === 'head' ? ink.muted : soft ? ink.soft : ink.text,
        align && { textAlign: align },
      ]}
    >
      {runs}
    </SelectableText>
  );
});

/** Calls back on the first display frame after the given time. Gives the way to call it off. */
function afterFrames(wait: number, callback: () => void) {
  let request = 0;
  const timer = setTimeout(() => {
    request = requestAnimationFrame(callback);
  }, wait);
  return () => {
    clearTimeout(timer);
    cancelAnimationFrame(request);
  };
}
