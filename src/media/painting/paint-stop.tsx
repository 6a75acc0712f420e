import IconPlayerStopFilled from '@tabler/icons-react-native/IconPlayerStopFilled';
import Animated from 'react-native-reanimated';

import { POP_IN } from '@/controls/pop-in';

import { GlassDisc } from '../glass-disc';

const STOP_SIZE = 32;
const STOP = { sf: 'stop.fill', fallback: IconPlayerStopFilled } as const;

export const PaintStop = ({ shown, onPress }: { shown: boolean; onPress: () => void }) =>
  shown && (
    <Animated.View entering={POP_IN}>
      <GlassDisc icon={STOP} size={STOP_SIZE} glyph={13} label="Stop generating" onPress={onPress} />
    </Animated.View>
  );
