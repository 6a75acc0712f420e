import { Platform, type TextStyle } from 'react-native';

/** The platform's generic serif face. iPhones know it by another name and would draw "serif" in the sans face. */
export const serif = Platform.OS === 'ios' ? 'ui-serif' : 'serif';

export const typography = {
  greeting: { fontSize: 34, lineHeight: 42, letterSpacing: -0.4, fontFamily: serif },
  largeTitle: { fontSize: 34, fontWeight: '700', letterSpacing: 0.4 },
  title: { fontSize: 28, fontWeight: '600', letterSpacing: -0.4 },
  headline: { fontSize: 17, fontWeight: '600' },
  body: { fontSize: 17, lineHeight: 24 },
  callout: { fontSize: 16, lineHeight: 21 },
  subtitle: { fontSize: 15, lineHeight: 21 },
  label: { fontSize: 15, fontWeight: '500' },
  footnote: { fontSize: 13, lineHeight: 18 },
  caption: { fontSize: 12, lineHeight: 16 },
  button: { fontSize: 17, fontWeight: '600' },
} as const satisfies Record<string, TextStyle>;

export const spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32 } as const;

/** Heights of controls. */
export const size = { control: 52, controlSmall: 40, barButton: 40 } as const;

/** Corner radii. Controls are capsules. */
export const radius = { control: size.control / 2, controlSmall: size.controlSmall / 2, panel: 20, card: 14 } as const;
