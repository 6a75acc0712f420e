import type { LiveActivityComponent } from 'expo-widgets';

import type { WorkingProps } from './working-state';

/** Only iPhones draw it; theirs is in the file for them. */
export const workingLayout: LiveActivityComponent<WorkingProps> = () => ({ banner: null });
