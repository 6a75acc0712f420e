import IconCheck from '@tabler/icons-react-native/IconCheck';
import { memo } from 'react';

import { Icon } from '@/foundation/icon';
import type { ModelEntry } from '@/models/catalog';

import { MenuRow } from './menu-row';
import { ModelMark } from './model-mark';
import { PinButton } from './pin-button';

interface Props {
  model: ModelEntry;
  label: string;
  picked: boolean;
  /** Null for a model that can't be pinned. */
  pinned: boolean | null;
  canPin: boolean;
  ink: string;
  /** These take the model's key, so that they are the same for all rows. */
  onPick: (key: string) => void;
  onTogglePin: (key: string) => void;
}

/** One model. It is drawn again only when something about it changes. */
export const ModelRow = memo(function ModelRow({
  model,
  label,
  picked,
  pinned,
  canPin,
  ink,
  onPick,
  onTogglePin,
}: Props) {
  return (
    <MenuRow
      label={label}
      glyph={<ModelMark model={model} color={ink} />}
      selected={picked}
      onPress={() => onPick(model.key)}
      trailing={picked && <Icon sf="checkmark" fallback={IconCheck} size={14} weight="semibold" color={ink} />}
      action={
        pinned !== null && (
          <PinButton pinned={pinned} label={label} disabled={!canPin} onToggle={() => onTogglePin(model.key)} />
        )
      }
    />
  );
});
