import {
  getPendingResultAsync,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
  type ImagePickerAsset,
  type ImagePickerResult,
} from 'expo-image-picker';
import { Platform } from 'react-native';

/** A picture or video as the system hands it over. What it does not tell is null. */
export interface PickedMedia {
  uri: string;
  name: string | null;
  /** In bytes. */
  size: number | null;
  /** The media type. */
  type: string | null;
  isVideo: boolean;
  /** In pixels; 0 when unknown. */
  width: number;
  height: number;
  durationMs: number | null;
  /** A still of a video. */
  thumbnail: string | null;
}

/** A square picture of a person, ready to be sent. */
export interface Portrait {
  uri: string;
  /** The media type, when it is known. */
  type: string | null;
  base64: string | null;
}

/** The system's own photo picker and camera. */
export interface PhotoPicker {
  /** Null when the person picked nothing. The quality is less than 1. */
  pick(kinds: ('images' | 'videos')[], most: number, quality: number): Promise<PickedMedia[] | null>;
  /** Whether the camera may be used. Asks the person when that is still open. */
  askForCamera(): Promise<boolean>;
  photograph(quality: number): Promise<PickedMedia[] | null>;
  /** What came of the camera after the system had ended the app behind it, as Android does when it runs short of memory. */
  leftBehind(): Promise<PickedMedia[] | null>;
  /** One picture, which the person crops to a square. Null when they took none. */
  portrait(from: 'library' | 'camera'): Promise<Portrait | null>;
}

/** The library's own small picture would need leave to read all photos, which the picker does without. */
async function stillOf(video: string): Promise<string | null> {
  try {
    const { getThumbnailAsync } = await import('expo-video-thumbnails');
    return (await getThumbnailAsync(video, { quality: 0.7 })).uri;
  } catch (error) {
    console.warn('Couldn’t make a still of a video.', error);
    return null;
  }
}

/**
 * Android hands over a smaller copy of a picture, always a PNG or a JPEG, and tells the type and the size of the picture
 * itself.
 */
const fileOf = ({ type, uri, mimeType, fileSize }: ImagePickerAsset) =>
  Platform.OS === 'android' && type === 'image'
    ? { size: null, type: uri.endsWith('.png') ? 'image/png' : 'image/jpeg' }
    : { size: fileSize ?? null, type: mimeType || null };

const mediaOf = async (asset: ImagePickerAsset): Promise<PickedMedia> => ({
  uri: asset.uri,
  name: asset.fileName || null,
  ...fileOf(asset),
  isVideo: asset.type === 'video',
  width: asset.width,
  height: asset.height,
  durationMs: asset.duration || null,
  thumbnail: asset.type === 'video' ? await stillOf(asset.uri) : null,
});

const pickedOf = async ({ assets }: Pick<ImagePickerResult, 'assets'>) => assets && Promise.all(assets.map(mediaOf));

export const photoPicker = {
  pick: async (mediaTypes, selectionLimit, quality) =>
    pickedOf(
      await launchImageLibraryAsync({
        mediaTypes,
        quality,
        selectionLimit,
        allowsMultipleSelection: true,
        orderedSelection: true,
        shouldDownloadFromNetwork: true,
        preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
      }),
    ),
  askForCamera: async () => (await requestCameraPermissionsAsync()).granted,
  photograph: async (quality) => pickedOf(await launchCameraAsync({ mediaTypes: ['images'], quality })),
  async leftBehind() {
    const result = await getPendingResultAsync();
    return result && 'assets' in result ? pickedOf(result) : null;
  },
  async portrait(from) {
    const { assets } = await (from === 'camera' ? launchCameraAsync : launchImageLibraryAsync)({
      mediaTypes: ['images'],
      allowsEditing: true,
      aspect: [1, 1],
      quality: 0.8,
      base64: true,
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    const photo = assets?.[0];
    // The type that it comes with is the file's. Written out, every picture is a JPEG.
    return photo ? { uri: photo.uri, type: 'image/jpeg', base64: photo.base64 || null } : null;
  },
} satisfies PhotoPicker;
