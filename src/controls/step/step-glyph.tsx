import { Icon, type IconPair } from '@/foundation/icon';

export const STEP_GLYPH = 18;

interface Props {
  icon: IconPair;
  open?: boolean;
}

/** The glyph before the words of a step. */
export const StepGlyph = ({ icon, open = false }: Props) => (
  <Icon {...icon} size={STEP_GLYPH} ink={open ? 'foregroundSoft' : 'foregroundMuted'} />
);
