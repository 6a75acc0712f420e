/*
 * Draws one square of the photo grid and reports taps on it. Whether it is picked comes from the
 * parent; a spring follows that value and drives the picture's corners and size together with the
 * check badge. The press adds its own slight shrink.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { Image } from 'expo-image';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { VideoMark } from '@/attachments/video-mark';
import { chosenState } from '@/controls/chosen-state';
import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import type { LibraryPhoto } from '@/platform/photo-library';

import { LayerPressable } from '../menu/layer-pressable';
import { thumbnailUri } from './photo-files';

const PICKED_RADIUS = 10;
/**
 * The two shrinks multiply: a picked tile that is fully pressed is drawn at 0.88 × 0.96, about
 * 0.84 of its size.
 */
const PICKED_SHRINK = 0.12;
const PRESSED_SHRINK = 0.04;
const BADGE = 22;

interface Props {
  photo: LibraryPhoto;
  /** The square's side. */
  size: number;
  picked: boolean;
  onToggle: (photo: LibraryPhoto) => void;
}

/** A photo of the library that a tap puts into the message, or takes out. */
export const PhotoTile = memo(function PhotoTile({ photo, size, picked, onToggle }: Props) {
  const colors = useColors();
  const { handlers, progress } = usePress({ haptic: false });
  // Runs again when picked changes and springs from wherever the value is, so quick taps don't
  // make the tile jump.
  const set = useDerivedValue(() => withSpring(picked ? 1 : 0, spring.settle));
  // A spring can swing below 0, and a corner radius must not be negative.
  const pictureStyle = useAnimatedStyle(() => ({
    borderRadius: PICKED_RADIUS * Math.max(0, set.get()),
    transform: [{ scale: (1 - PICKED_SHRINK * set.get()) * (1 - PRESSED_SHRINK * progress.get()) }],
  }));
  // The badge is fully opaque halfway through the spring, at 0.5, while it is still growing. The
  // limits absorb any swing past the ends and keep the scale above zero.
  const badgeStyle = useAnimatedStyle(() => ({
    opacity: Math.min(1, Math.max(0, 2 * set.get())),
    transform: [{ scale: Math.max(0.01, set.get()) }],
  }));
  // Tests for undefined, not for a falsy value, so a video with a duration of 0 still counts as
  // one.
  const isVideo = photo.videoDurationMs !== undefined;
  const what = isVideo ? 'video' : 'photo';

  // The recycling key makes a reused image view drop the former photo instead of showing it until
  // the new one has loaded.
  return (
    <LayerPressable
      {...handlers}
      role="button"
      aria-label={picked ? `Remove ${what} from message` : `Add ${what} to message`}
      {...chosenState(picked)}
      onPress={() => onToggle(photo)}
      style={{ width: size, height: size }}
    >
      <Animated.View style={[styles.picture, { backgroundColor: colors.hover }, pictureStyle]}>
        <Image
          source={thumbnailUri(photo)}
          recyclingKey={photo.id}
          contentFit="cover"
          accessible={false}
          accessibilityLabel=""
          style={StyleSheet.absoluteFill}
        />
        {isVideo && <VideoMark durationMs={photo.videoDurationMs} />}
      </Animated.View>
      <Animated.View
        style={[styles.badge, { backgroundColor: colors.primary, borderColor: colors.primaryForeground }, badgeStyle]}
      >
        <View>
          <Icon sf="checkmark" fallback={IconCheck} size={11} weight="bold" ink="primaryForeground" />
        </View>
      </Animated.View>
    </LayerPressable>
  );
});

/**
 * The badge takes no touches, so a tap on it reaches the tile below.
 */
const styles = StyleSheet.create({
  picture: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  badge: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: BADGE,
    height: BADGE,
    borderRadius: BADGE / 2,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
