/*
 * Shows the live camera and turns a press of the shutter into an attachment. The camera is mounted
 * while permission is granted and the panel is live; its ready signal enables the shutter and
 * fades out a dark cover. A shot first holds a place in the message with the raw picture as
 * preview, then calls onDone, and fills that place once a smaller JPEG is made. A failure takes
 * the place back and lets the person try again.
 */
import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSequence, withTiming } from 'react-native-reanimated';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import type { Notice } from '@/attachments/notice';
import { rejectionNotice } from '@/attachments/rejection-notice';
import { tap } from '@/foundation/haptics';
import { duration, ease } from '@/foundation/motion';
import { LiveCamera, type CameraHandle } from '@/platform/live-camera';

import { footInsets, OVER_PICTURE_INK, SHUTTER } from '../menu/measures';
import { PanelMessage } from './panel-message';
import { shrinkPicture } from './photo-files';
import { ShutterButton } from './shutter-button';
import { useCameraPermission } from './use-camera-permission';
import type { PictureList, Say } from './use-photo-picks';

const QUALITY = 0.92;
const GROUND = '#0b0b0b';
/** The panel's springs run over its edges for a moment. */
const BEYOND = 32;
const FLASH = 0.85;
const FLASH_MS = 50;
const FADE = { duration: duration.base, easing: ease };
const FAILURE: Notice = { message: 'The camera isn’t available right now.' };

/**
 * Pads to two digits, so 9:05:07 gives "090507" and names from one day sort by time.
 */
const twoDigits = (value: number) => String(value).padStart(2, '0');

/** By the time of day, such as "Photo 142305". */
export function shotName(now = new Date()): string {
  return `Photo ${[now.getHours(), now.getMinutes(), now.getSeconds()].map(twoDigits).join('')}`;
}

export interface CameraPanelHandle {
  /** Turns to the camera on the other side of the phone. */
  flip(): void;
}

interface Props {
  ref?: Ref<CameraPanelHandle>;
  /** The panel is up, and the menu open. */
  live: boolean;
  attachments: PictureList;
  onNotice: Say;
  onBack: () => void;
  onDone: () => void;
}

/** The camera, with a button that puts what it sees into the message. */
export function CameraPanel({ ref, live, attachments, onNotice, onBack, onDone }: Props) {
  const permission = useCameraPermission();
  const camera = useRef<CameraHandle>(null);
  const [facing, setFacing] = useState<'back' | 'front'>('back');
  const [ready, setReady] = useState(false);
  const [busy, setBusy] = useState(false);
  /** Two presses can come before the first is drawn. */
  const isShooting = useRef(false);

  const cover = useSharedValue(1);
  const flash = useSharedValue(0);
  const coverStyle = useAnimatedStyle(() => ({ opacity: cover.get() }));
  const flashStyle = useAnimatedStyle(() => ({ opacity: flash.get() }));

  // Compared during render, not in an effect, so that the shutter is already disabled in the first
  // frame drawn after the panel stops being live.
  const [wasLive, setWasLive] = useState(live);
  if (wasLive !== live) {
    setWasLive(live);
    if (!live) setReady(false);
  }
  // Covers the picture at once, without a fade. The next camera then starts behind the cover until
  // onReady lifts it.
  useEffect(() => {
    if (!live) cover.set(1);
  }, [live, cover]);

  // Without a dependency list the handle is renewed after each render, so flip sees the current
  // value of ready. It does nothing before the camera is ready or during a shot.
  useImperativeHandle(ref, () => ({
    flip() {
      if (ready && !isShooting.current) setFacing((now) => (now === 'back' ? 'front' : 'back'));
    },
  }));

  async function shoot() {
    // The ref changes at once, while busy takes effect with the next render. The ref stops a
    // second press; busy dims the button.
    if (!ready || !camera.current || isShooting.current) return;
    isShooting.current = true;
    setBusy(true);
    tap();
    // Rises to 0.85 opacity in 50 ms, then fades back to nothing.
    flash.set(withSequence(withTiming(FLASH, { duration: FLASH_MS }), withTiming(0, FADE)));

    let picture: string | undefined;
    // Stays null if the shot fails before a place is held, or if hold gives none. In the latter
    // case onDone still runs, but no file is made.
    let held: string | null = null;
    try {
      picture = await camera.current.shoot(QUALITY);
      // Taken once, as a second call could fall into the next second and give another name.
      const name = shotName();
      held = attachments.hold({ name, preview: picture });
      // Comes before the shrinking, so the person needn't wait for the file.
      onDone();
      if (held !== null) {
        const file = await shrinkPicture(picture, name);
        onNotice(rejectionNotice(attachments.fill(held, file, { keepPreview: false })));
      }
    } catch (error) {
      console.warn('Couldn’t take a photo.', error);
      // Without this the message would keep a place whose file never comes.
      if (held !== null) attachments.remove(held);
      onNotice(FAILURE);
      // Just a failure releases the shutter. After a success it stays locked for as long as this
      // panel is mounted.
      isShooting.current = false;
      setBusy(false);
    }
    // Reached after success and failure alike. It must follow the shrinking, which reads this
    // picture.
    deleteCachedCopy(picture);
  }

  // A null permission isn't known yet and shows no message, and neither does one that can still be
  // asked for.
  const isBlocked = permission !== null && !permission.granted && !permission.canAskAgain;
  return (
    <View style={styles.panel}>
      <View style={styles.ground} />
      {permission?.granted && live && (
        <LiveCamera
          ref={camera}
          facing={facing}
          onReady={() => {
            setReady(true);
            cover.set(withTiming(0, FADE));
          }}
          onFailure={(words) => {
            console.warn('The camera couldn’t start.', words);
            onNotice(FAILURE);
            onBack();
          }}
          style={StyleSheet.absoluteFill}
        />
      )}
      <Animated.View style={[styles.ground, coverStyle]} />
      <Animated.View style={[styles.flash, flashStyle]} />
      {isBlocked && (
        <PanelMessage
          settings
          message="Korvu can’t use the camera. Allow it in Settings."
          ink="rgba(255, 255, 255, 0.7)"
          actionInk={OVER_PICTURE_INK}
        />
      )}
      <View style={styles.foot}>
        <ShutterButton enabled={ready && !busy} onPress={() => void shoot()} />
      </View>
    </View>
  );
}

/**
 * The ground reaches 32 points past each edge, so a springing panel shows no gap. The foot lets
 * touches beside the shutter through.
 */
const styles = StyleSheet.create({
  panel: { flex: 1 },
  ground: {
    position: 'absolute',
    top: -BEYOND,
    right: -BEYOND,
    bottom: -BEYOND,
    left: -BEYOND,
    backgroundColor: GROUND,
    pointerEvents: 'none',
  },
  flash: { ...StyleSheet.absoluteFill, backgroundColor: OVER_PICTURE_INK, pointerEvents: 'none' },
  foot: {
    position: 'absolute',
    right: 0,
    bottom: footInsets(SHUTTER).bottom,
    left: 0,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
});
