import type { UiRegistry } from '../frame/runtime';
import { UiImage } from '../pieces/pictures';

/** What draws each tag. Tags that are not here draw what they hold. */
export const UI_REGISTRY: UiRegistry = new Map([['image', UiImage]]);
