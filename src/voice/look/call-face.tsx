import { createElement } from 'react';

import type { CaptionProps } from './caption-sizes';
import { loadSkiaParts } from './load-skia-parts';
import { PlainCaption } from './plain-caption';
import { PlainOrb } from './plain-orb';

/** The orb as this phone can draw it. */
export const Orb = (props: { size: number; running: boolean }) => createElement(loadSkiaParts()?.Orb ?? PlainOrb, props);

/** Whether it is the plain disc. */
export const isOrbDisc = () => loadSkiaParts() === null;

/** The captions as this phone can draw them. */
export const CaptionLine = (props: CaptionProps) => createElement(loadSkiaParts()?.CaptionLine ?? PlainCaption, props);
