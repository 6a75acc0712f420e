import { createContext, useContext, useEffect, useState, type ComponentType } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';

import type { BlockState } from '../block-state';
import type { BlockScope, TypedNames } from '../scope';
import type { UiElement } from '../ui-node';

/** What a block hands down to everything that it draws. */
export interface BlockRuntime {
  /** What expressions read. */
  scope: BlockScope;
  /** What the person set, by value key. */
  stored: BlockState;
  /** The names whose values the person types. */
  typed: TypedNames;
  set: (values: BlockState) => void;
  /** The block is still being written. */
  live: boolean;
}

const NO_RUNTIME: BlockRuntime = {
  scope: new Map(),
  stored: new Map(),
  typed: new Map(),
  set: () => {},
  live: false,
};

export const createRuntimeContext = () => createContext(NO_RUNTIME);

/**
 * Names the context that holds the runtime. Each part of a block has one of its own: React draws whatever reads a
 * changed context anew, even below a nearer provider whose value has not changed.
 */
export const UiRuntimeContext = createContext(createRuntimeContext());

export const useUiRuntime = () => useContext(useContext(UiRuntimeContext));

/** Draws one element. `style` places it where it stands, and goes on its outermost box. */
export interface UiPartProps {
  node: UiElement;
  style?: StyleProp<ViewStyle>;
}

/** What draws each tag. */
export type UiRegistry = ReadonlyMap<string, ComponentType<UiPartProps>>;

export const UiRegistryContext = createContext<UiRegistry>(new Map());

/** The content stands on a card, so that blocks in it leave out their own. */
export const UiSurfaceContext = createContext(false);

export const useOnSurface = () => useContext(UiSurfaceContext);

/** How a row, grid or carousel places each of its children. */
export interface UiCell {
  place: ViewStyle;
  /** The child fills its cell across the line, too. */
  stretched: boolean;
}

export const UiCellContext = createContext<UiCell | null>(null);

export const UiAlignContext = createContext<TextStyle['textAlign']>(undefined);

/** The direction that the block's rows run in. */
export const UiDirectionContext = createContext<'ltr' | 'rtl'>('ltr');

/** Whether something is on screen already, so that what comes into it later can fade in. */
interface Presence {
  isShown: () => boolean;
  show: () => void;
}

function createPresence(): Presence {
  let isShown = false;
  return {
    isShown: () => isShown,
    show: () => {
      isShown = true;
    },
  };
}

const ARRIVED_TOGETHER: Presence = { isShown: () => false, show: () => {} };

export const UiPresenceContext = createContext(ARRIVED_TOGETHER);

/** The presence of what is drawn here. */
export function useOwnPresence(): Presence {
  const [own] = useState(createPresence);
  useEffect(() => own.show(), [own]);
  return own;
}

/** Whether this came into something that was on screen already: settled as it is drawn first. */
export function useArrival(animate: boolean) {
  const around = useContext(UiPresenceContext);
  const [arrived] = useState(() => animate && around.isShown());
  return { arrived, own: useOwnPresence() };
}
