import { createContext, useContext } from 'react';

/** Where a layer's own window begins on the screen. Null outside of one. */
export const LayerOffsetContext = createContext<(() => { x: number; y: number }) | null>(null);

export const useLayerOffset = () => useContext(LayerOffsetContext);
