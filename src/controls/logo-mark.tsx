import { useMemo, type ReactElement } from 'react';
import { SvgXml } from 'react-native-svg';

import { stencilOf } from './stencil';

interface Props {
  /** A logo's markup, from wherever it comes. */
  svg: string;
  size: number;
  color: string;
  /** Stands for a logo that can't be drawn. */
  fallback: ReactElement;
}

/** A logo in one colour. */
export function LogoMark({ svg, size, color, fallback }: Props) {
  const stencil = useMemo(() => (/<svg\b/i.test(svg) ? stencilOf(svg) : null), [svg]);
  if (!stencil) return fallback;
  return <SvgXml xml={stencil} override={{ width: size, height: size, color }} fallback={fallback} onError={ignore} />;
}

const ignore = () => {};
