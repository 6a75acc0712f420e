/*
 * Picks the colour of a text setting from the inks of its tone or from two softer foreground
 * colours of the palette; the hook supplies both sets.
 */
import type { Palette } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import type { TextSetting } from '../text-settings';
import type { BlockInks } from '../tones';

import { useBlockInks } from './use-block-inks';

/** Undefined where the setting names no colour. */
export function settingColor({ tone, ink }: TextSetting, colors: Palette, inks: BlockInks): string | undefined {
  // A tone goes first: the ink of a setting that has both is ignored.
  if (tone) return inks.tones[tone].ink;
  if (ink === 'muted') return colors.foregroundMuted;
  return ink === 'soft' ? colors.foregroundSoft : undefined;
}

export function useSettingColor(setting: TextSetting): string | undefined {
  const colors = useColors();
  const inks = useBlockInks();
  return settingColor(setting, colors, inks);
}
