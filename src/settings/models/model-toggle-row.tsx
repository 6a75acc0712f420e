import { memo } from 'react';

import { useColors } from '@/foundation/theme/theme';
import { accessibilityLabel, disabled, font, foregroundStyle, lineLimit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { Toggle } from '@/kit/toggle';
import { listedName, type ModelEntry } from '@/models/catalog';

import { capabilityBlurb } from './model-filter';

const BLURB = [font({ textStyle: 'subheadline' }), QUIET, lineLimit(1)];

interface ModelToggleRowProps {
  model: ModelEntry;
  pinned: boolean;
  disabled: boolean;
  onToggle: (model: ModelEntry) => void;
}

/** Pins a model. */
export const ModelToggleRow = memo(function ModelToggleRow({
  model,
  pinned,
  disabled: isDisabled,
  onToggle,
}: ModelToggleRowProps) {
  const { foreground } = useColors();
  const name = listedName(model);
  return (
    <Toggle
      isOn={pinned}
      onIsOnChange={() => onToggle(model)}
      modifiers={[accessibilityLabel(name), disabled(isDisabled)]}
    >
      <VStack alignment="leading" spacing={2}>
        <Text modifiers={[foregroundStyle(foreground), lineLimit(1)]}>{name}</Text>
        <Text modifiers={BLURB}>{capabilityBlurb(model)}</Text>
      </VStack>
    </Toggle>
  );
});
