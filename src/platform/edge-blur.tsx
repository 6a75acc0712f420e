/** Blurs an edge of its parent. */
export { BlurLayers as EdgeBlur } from './blur-layers';
