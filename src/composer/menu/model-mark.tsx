/*
 * Chooses a model's picture by its key and logo: the app's own mark for Auto, else the logo, else
 * an atom.
 */
import IconAtom from '@tabler/icons-react-native/IconAtom';

import { KorvuMark } from '@/controls/korvu-mark';
import { LogoMark } from '@/controls/logo-mark';
import { Icon } from '@/foundation/icon';
import type { ModelEntry } from '@/models/catalog';
import { AUTO_KEY } from '@/models/model-choice';

interface Props {
  model: Pick<ModelEntry, 'key' | 'iconSvg'>;
  size?: number;
  color: string;
}

/** The small picture that stands for a model. */
export function ModelMark({ model: { key, iconSvg }, size = 20, color }: Props) {
  if (key === AUTO_KEY) return <KorvuMark size={size} color={color} />;
  const atom = <Icon sf="atom" fallback={IconAtom} size={size} color={color} />;
  // The atom serves twice: for a model without a logo, and as what LogoMark gets for its fallback.
  return iconSvg ? <LogoMark svg={iconSvg} size={size} color={color} fallback={atom} /> : atom;
}
