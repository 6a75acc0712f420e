import { Platform, type ViewStyle } from 'react-native';

const KEPT = Platform.OS === 'web' ? ({ forcedColorAdjust: 'none' } as ViewStyle) : undefined;

/** For a view that tells something by its colour: it keeps that where the person has a browser replace all others. */
export const tellingGround = (color: string): ViewStyle => ({ backgroundColor: color, ...KEPT });
