/*
 * Sets code-like text in the dense, selectable code style, with an ink chosen by name. A long diff
 * becomes several such texts.
 */
import { memo, type ComponentProps } from 'react';

import { useInk, type Inks } from './inks';
import { diffSections } from './markup-text';
import { SelectableText } from './selectable-text';
import { DENSE_SCALE, shape } from './text-shapes';

interface Props {
  text: string;
  ink?: keyof Inks;
}

export const MonoText = memo(function MonoText({ text, ink = 'text' }: Props) {
  const inks = useInk();
  return (
    <SelectableText scale={DENSE_SCALE} style={[shape.code, inks[ink]]}>
      {text}
    </SelectableText>
  );
});

/** A diff without colours, in several texts when it is long. */
export function PlainDiff({ text, ...rest }: ComponentProps<typeof MonoText>) {
  // Sections are cut from the top, so lines added at the end leave the full ones equal, and the
  // memo can skip them.
  return diffSections(text).map((section, index) => <MonoText key={index} {...rest} text={section} />);
}
