import { Camera, CameraView } from 'expo-camera';
import { useImperativeHandle, useRef, type Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface CameraPermission {
  granted: boolean;
  /** Whether the system would still show its question. */
  canAskAgain: boolean;
}

export const cameraPermission = {
  get: (): Promise<CameraPermission> => Camera.getCameraPermissionsAsync(),
  ask: (): Promise<CameraPermission> => Camera.requestCameraPermissionsAsync(),
};

export interface CameraHandle {
  /** Gives the address of the picture, which lies in the cache. */
  shoot(quality: number): Promise<string>;
}

interface Props {
  ref: Ref<CameraHandle>;
  facing: 'front' | 'back';
  onReady: () => void;
  /** It could not start. */
  onFailure: (words: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** What the camera sees. It runs as long as this is drawn. */
export function LiveCamera({ ref, facing, onReady, onFailure, style }: Props) {
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async shoot(quality) {
      const picture = await view.current?.takePictureAsync({ quality, shutterSound: false });
      if (!picture) throw new Error('The camera is gone.');
      return picture.uri;
    },
  }));
  return (
    <CameraView
      ref={view}
      mode="picture"
      facing={facing}
      animateShutter={false}
      onCameraReady={onReady}
      onMountError={({ message }) => onFailure(message)}
      style={style}
    />
  );
}
