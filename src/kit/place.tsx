import { createContext, useContext, type ReactNode } from 'react';

/**
 * What kind of container a component stands in, which decides what it looks like: in a form it is a card of its own, in a
 * section one row of the card, in a menu a line to choose, in a bar a button. Elsewhere it is plain content.
 */
export type Slot = 'none' | 'form' | 'section' | 'row' | 'menu' | 'toolbar';

/** The direction in which the nearest stack lays out its children. */
export type Axis = 'horizontal' | 'vertical' | 'depth' | 'none';

const SlotContext = createContext<Slot>('none');
const AxisContext = createContext<Axis>('none');

export const useSlot = () => useContext(SlotContext);
export const useAxis = () => useContext(AxisContext);

export const SlotProvider = ({ slot, children }: { slot: Slot; children?: ReactNode }) => (
  <SlotContext value={slot}>{children}</SlotContext>
);

export const AxisProvider = ({ axis, children }: { axis: Axis; children?: ReactNode }) => (
  <AxisContext value={axis}>{children}</AxisContext>
);

/** Plain content of a box that lays it out in a column, or along another axis. */
export const PlainContent = ({ axis = 'vertical', children }: { axis?: Axis; children?: ReactNode }) => (
  <SlotContext value="none">
    <AxisContext value={axis}>{children}</AxisContext>
  </SlotContext>
);
