import type { ComponentProps, ReactNode } from 'react';

import { ChartScrub } from './chart-scrub';
import { DrawIn } from './draw-in';
import type { PlotFrame } from './plot-frame';
import { PlotFrameView } from './plot-frame-view';
import type { PlotProps } from './plot-props';

interface FramedPlotProps
  extends Pick<PlotProps, 'size' | 'draw' | 'muted'>,
    Omit<ComponentProps<typeof ChartScrub>, 'children'> {
  frame: PlotFrame;
  /** The marks. */
  children: ReactNode;
}

/** A plot with axes: its marks draw themselves in before the frame, and a finger reads their values. */
export function FramedPlot({ frame, size, draw, muted, children, ...scrub }: FramedPlotProps) {
  const { width, height, inks } = scrub;
  return (
    <ChartScrub {...scrub}>
      <PlotFrameView frame={frame} width={width} height={height} size={size} inks={inks} muted={muted} />
      <DrawIn how={frame.reveal} draw={draw} plot={frame.plot} width={width} height={height}>
        {children}
      </DrawIn>
    </ChartScrub>
  );
}
