import { hasWidgets } from '@/platform/capabilities';
import { loadWidgetKit, type LiveActivity, type LiveActivityFactory, type WidgetKit } from '@/platform/widgets';

import { workingLayout } from './working-layout';
import type { WorkingProps } from './working-state';

export type WorkingActivity = LiveActivity<WorkingProps>;

interface WorkingParts {
  kit: WidgetKit;
  factory: LiveActivityFactory<WorkingProps>;
}

let parts: WorkingParts | null | undefined;

/** The kit and the activity that shows what works on the person's computers. Null where there are no activities. */
export function workingParts(): WorkingParts | null {
  if (parts === undefined) parts = hasWidgets() ? loadParts() : null;
  return parts;
}

function loadParts(): WorkingParts | null {
  try {
    const kit = loadWidgetKit();
    return { kit, factory: kit.createLiveActivity('Working', workingLayout) };
  } catch (error) {
    console.warn('The Live Activity of what’s working couldn’t be set up.', error);
    return null;
  }
}
