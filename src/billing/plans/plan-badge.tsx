import { View } from 'react-native';
import { SvgXml } from 'react-native-svg';

import { stencilOf } from '@/controls/stencil';
import { withAlpha } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';

import { PLAN_BADGE_SVGS } from './badge-art';
import { badgeArtOf, type BadgeArt } from './catalog';
import { nameOfId } from './standing';

interface Art {
  svg: string;
  /** Width by height. */
  aspect: number;
}

const arts: Partial<Record<BadgeArt, Art>> = {};

const artOf = (key: BadgeArt): Art => (arts[key] ??= prepared(PLAN_BADGE_SVGS[key]));

function prepared(svg: string): Art {
  const [, width, height] = /\bviewBox="0 0 ([\d.]+) ([\d.]+)"/.exec(svg) ?? [];
  return { svg: stencilOf(svg), aspect: width && height ? Number(width) / Number(height) : 3 };
}

/** How wide a plan's badge is drawn at this height; 0 for a plan without one. */
export function badgeWidthOf(planId: string | null | undefined, height: number): number {
  const key = badgeArtOf(planId);
  return key ? Math.round(artOf(key).aspect * height) : 0;
}

interface PlanBadgeProps {
  planId: string | null | undefined;
  height?: number;
  color?: string;
  /** Says nothing to assistive technology. */
  decorative?: boolean;
}

/** The name of a paid plan, cut out of a small capsule. */
export function PlanBadge({ planId, height = 16, color, decorative = false }: PlanBadgeProps) {
  const { colors, isDark } = useTheme();
  const key = badgeArtOf(planId);
  if (!key || !planId) return null;
  const spoken = { accessible: true, role: 'img', 'aria-label': `${nameOfId(planId)} plan` } as const;
  const size = { width: badgeWidthOf(planId, height), height };
  return (
    <View {...(decorative ? { 'aria-hidden': true } : spoken)} style={size}>
      <SvgXml
        xml={artOf(key).svg}
        override={{ ...size, color: color ?? withAlpha(colors.foreground, isDark ? 0.7 : 0.65) }}
      />
    </View>
  );
}
