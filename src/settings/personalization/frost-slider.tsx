import { useRef, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { Image } from '@/kit/image';
import { accessibilityLabel } from '@/kit/modifiers';
import { Slider } from '@/kit/slider';

/** Tells the frost once, when the finger lifts: each step of it has the whole wallpaper blurred anew. */
export function FrostSlider({ frost, onCommit }: { frost: number; onCommit: (frost: number) => void }) {
  const [dragged, setDragged] = useState<number | null>(null);
  const last = useRef<number | null>(null);
  const move = useSteadyCallback((value: number) => {
    last.current = value;
    setDragged(value);
  });
  const edit = useSteadyCallback((isEditing: boolean) => {
    const value = last.current;
    last.current = null;
    if (isEditing) return;
    setDragged(null);
    if (value !== null && value !== frost) onCommit(value);
  });
  return (
    <Slider
      value={dragged ?? frost}
      min={0}
      max={1}
      onValueChange={move}
      onEditingChanged={edit}
      minimumValueLabel={<Image systemName="circle" />}
      maximumValueLabel={<Image systemName="circle.fill" />}
      modifiers={[accessibilityLabel('Frost')]}
    />
  );
}
