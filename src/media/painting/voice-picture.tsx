/*
 * Shows one picture of a call in a frame centred in a box of fixed size. The painting state comes
 * from a hook that is given only the address, and its results are spread over the layers: the
 * picture or the sign for a lost one below, the cover on top. The measured size flows back through
 * the hook and reshapes the frame.
 */
import { View } from 'react-native';
import Animated from 'react-native-reanimated';

import type { CallPicture } from '@/app-state/voice-call-pictures';
import { createThemedStyles } from '@/foundation/theme/theme';

import type { ViewerOrigin } from '../picture-viewer';
import { rememberedRatio } from '../remembered-pictures';
import { useFittedFrame } from './frame-shape';
import { LostPicture } from './lost-picture';
import { PaintFocus } from './paint-focus';
import { PaintingCover } from './painting-cover';
import { usePainting } from './use-painting';

export type OpenCallPicture = (key: string, origin: ViewerOrigin) => void;

interface Props {
  picture: CallPicture;
  boxWidth: number;
  boxHeight: number;
  /** The frame takes the whole box, whatever the picture's shape. */
  fill?: boolean;
  radius: number;
  onOpen: OpenCallPicture;
}

/** The shape that a picture of a call will have, width by height. */
export function pictureShape(picture: CallPicture): number {
  // A picture without an address has no known shape yet, so it counts as a square.
  if (picture.state !== 'ready') return 1;
  const { url, width, height } = picture;
  // A missing or zero side would give a useless ratio, so the remembered one is used instead, and
  // a square if there is none.
  return width && height ? width / height : (rememberedRatio(url) ?? 1);
}

/** A picture that the assistant paints during a call. */
export function VoicePicture({ picture, boxWidth, boxHeight, fill = false, radius, onOpen }: Props) {
  const styles = useStyles();
  const address = picture.state === 'ready' ? picture.url : undefined;
  const painting = usePainting(address);
  // The measured ratio wins. Until then a picture that was painted here keeps the square it had
  // while waiting, so the frame doesn't jump when the address comes. One that was ready from the
  // start takes its known shape at once.
  const shape = painting.ratio ?? (painting.wasPainted ? 1 : pictureShape(picture));
  const frame = useFittedFrame(fill ? null : shape, boxWidth, boxHeight);
  // A failed picture has no address either, which the hook takes for still waiting. Checking the
  // state here lifts the cover that would otherwise stay over it.
  const isLost = painting.hasFailed || picture.state === 'failed';
  return (
    <View style={[styles.box, { width: boxWidth, height: boxHeight }]}>
      <Animated.View style={[styles.frame, { borderRadius: radius }, frame]}>
        {isLost && <LostPicture style={styles.lost} />}
        {!isLost && address !== undefined && (
          <PaintFocus
            key={address}
            src={address}
            label={picture.prompt ?? 'Image'}
            {...painting.focus}
            onOpen={(origin) => onOpen(picture.key, origin)}
          />
        )}
        <PaintingCover painting={!isLost && painting.isCovered} stopping={false} radius={radius} {...painting.cover} />
      </Animated.View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  box: { alignItems: 'center', justifyContent: 'center' },
  frame: { borderCurve: 'continuous', overflow: 'hidden', backgroundColor: colors.surface },
  lost: { flex: 1 },
}));
