/*
 * Renders a glass disc with a stop glyph while `shown` is true and nothing otherwise, so a hidden
 * button can't take a press.
 */
import IconPlayerStopFilled from '@tabler/icons-react-native/IconPlayerStopFilled';

import { Popping } from '@/controls/popping';

import { GlassDisc } from '../glass-disc';

const STOP_SIZE = 32;
const STOP = { sf: 'stop.fill', fallback: IconPlayerStopFilled } as const;

export const PaintStop = ({ shown, onPress }: { shown: boolean; onPress: () => void }) =>
  shown && (
    <Popping pops>
      <GlassDisc icon={STOP} size={STOP_SIZE} glyph={13} label="Stop generating" onPress={onPress} />
    </Popping>
  );
