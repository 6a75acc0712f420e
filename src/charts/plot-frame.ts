import type { ChartSpec } from '@/message/readers/chart';

import { fitText } from './text-fit';

/** Where a plot's marks are drawn, in its own coordinates. */
export interface PlotBox {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export interface TextMark {
  x: number;
  /** Of its baseline. */
  y: number;
  text: string;
  anchor: 'start' | 'middle' | 'end';
}

interface Caption {
  x: number;
  y: number;
  text: string;
  /** Reads upwards. */
  turned: boolean;
}

/** What stands around the marks of a plot. */
export interface PlotFrame {
  plot: PlotBox;
  /** Path texts. */
  grid?: string;
  baseline?: string;
  texts: readonly TextMark[];
  captions: readonly Caption[];
  /** How the marks come in. */
  reveal: 'fade' | 'up' | 'left';
}

const MARGIN_TOP = 10;
/** Between the texts of the up axis and the plot. */
export const TICK_GAP_UP = 8;
const TICK_GAP_ACROSS = 6;

const hasUpCaption = ({ type, yLabel }: ChartSpec) => yLabel !== undefined && type !== 'hbar';

const acrossAxisHeight = (size: number) => Math.max(30, Math.ceil(1.4 * size + 14));

interface Canvas {
  width: number;
  height: number;
  size: number;
}

/** `beside` is what the axis at the left takes, `right` the margin at the right. */
export function plotBox(spec: ChartSpec, { width, height, size }: Canvas, beside: number, right: number): PlotBox {
  const left = beside + (hasUpCaption(spec) ? 18 : 0);
  return {
    left,
    top: MARGIN_TOP,
    right: Math.max(left + 1, width - right),
    bottom: height - (spec.xLabel ? 16 : 0) - acrossAxisHeight(size),
  };
}

/** The baseline of the texts along the bottom. */
export const acrossTextY = ({ bottom }: PlotBox, size: number) => bottom + TICK_GAP_ACROSS + size;

export function captionsFor(spec: ChartSpec, { left, top, right, bottom }: PlotBox, { height, size }: Canvas): Caption[] {
  const captions: Caption[] = [];
  if (spec.xLabel) {
    const text = fitText(spec.xLabel, right - left, size);
    captions.push({ x: (left + right) / 2, y: height - 3, text, turned: false });
  }
  if (spec.yLabel && hasUpCaption(spec)) {
    const text = fitText(spec.yLabel, bottom - top, size);
    captions.push({ x: 12, y: (top + bottom) / 2, text, turned: true });
  }
  return captions;
}
