import { parseRoute } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';

import { useFormsOf } from '../use-forms-of';
import { MEMORY_ROUTES } from './memory-routes';
import { useMemories } from './memory-store';

/** Hands on what was begun of memories that are gone. While one is being edited its words stay on the page, whatever becomes of it. */
export function useMemoryForms(): void {
  const { path } = useSettingsNav();
  const { rows, totalItems, error } = useMemories();
  const isEditing = path.some((route) => parseRoute(route).name === MEMORY_ROUTES.edit);
  const areAllKnown = !error && rows?.length === totalItems;
  useFormsOf('memory', areAllKnown && !isEditing ? rows : undefined, 'This memory was removed meanwhile');
}
