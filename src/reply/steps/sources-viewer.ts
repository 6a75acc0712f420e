import { closesWithLock } from '@/app-state/closing-with-lock';
import { createDoor } from '@/app-state/door';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import type { StepSources } from '@/prose/sources';

import type { Source } from './sources-of';

/** The web pages in view. Their list can't lie in the row that was pressed: it folds away when its reply ends. */
export const sourcesViewer = createStore<StepSources<Source> | null>(null);

const door = createDoor<StepSources<Source>>(sourcesViewer.set);

/** Makes the calling component the one that draws `sourcesViewer`. */
export const useDrawsSources = () => door.useHost();

export const showSources = (sources: StepSources<Source>): boolean => door.open(sources);

export const closeSources = () => sourcesViewer.set(null);

forgetOnSignOut('sources in view', closeSources);
closesWithLock(closeSources);
