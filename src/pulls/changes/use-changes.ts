import { useEffect, useMemo, useState } from 'react';

import { expansionOf, filesRows, toggledAll, type FoldChoices } from './files-rows';
import { readPatch, type PatchReading } from './patch-reading';

/** The reading of exactly this patch, once it is complete. */
function useReading(patch: string | undefined): PatchReading | undefined {
  const [reading, setReading] = useState<PatchReading>();
  useEffect(() => (patch ? readPatch(patch, setReading) : undefined), [patch]);
  return reading?.patch === patch ? reading : undefined;
}

/** The files of a page of changes, and what is unfolded of them. Without a patch the page is still loading. */
export function useChanges(patch: string | undefined, split: boolean) {
  const reading = useReading(patch);
  const [choices, setChoices] = useState<FoldChoices>(new Map());
  const changes = reading?.changes ?? NONE;
  const rows = useMemo(() => filesRows(changes, choices, split), [changes, choices, split]);
  const isExpanded = useMemo(() => expansionOf(changes, choices), [changes, choices]);

  return {
    rows,
    waiting: patch === undefined || (patch !== '' && !reading),
    allFolded: !changes.some(({ change }) => isExpanded(change.path)),
    toggle: useMemo(
      () => (path: string) => setChoices((current) => new Map(current).set(path, !expansionOf(changes, current)(path))),
      [changes],
    ),
    toggleAll: () => setChoices(toggledAll(changes, choices)),
  };
}

const NONE: PatchReading['changes'] = [];
