import { useEffect, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { applyThemeLook, type ThemeLook } from '@/foundation/look/account-look';
import { editionOf, isLiveRow, type AssistantMessage } from '@/message/message';
import type { Phase } from '@/message/phases';

import type { DrawnRow } from './merge-rows';

/** The look that a step of a reply gives the app. */
function lookOf(phase: Phase): ThemeLook | undefined {
  if (phase.kind === 'theme' && phase.ok !== false) return phase.look;
  if (phase.kind === 'image' && phase.wallpaper && phase.wallpaperImage) {
    return { background: { kind: 'image', ...phase.wallpaperImage } };
  }
  return undefined;
}

/** The steps whose look was applied. Who comes back to a reply that is still written may have chosen another one. */
const applied = new Set<string>();
forgetOnSignOut('applied looks', () => applied.clear());

/** Applies each look once, and only of replies that were seen while they were written: old ones change nothing. */
export function createLookWatcher(apply: (look: ThemeLook) => void) {
  /** The editions of those replies. */
  let watched: ReadonlySet<string> = new Set();

  return (rows: readonly DrawnRow[]) => {
    const replies = rows
      .map(({ message }) => message)
      .filter((message): message is AssistantMessage => message.role === 'assistant')
      .filter((message) => isLiveRow(message) || watched.has(editionOf(message)));
    watched = new Set(replies.map(editionOf));
    for (const reply of replies) {
      reply.phases.forEach((phase, index) => {
        const look = lookOf(phase);
        const step = `${editionOf(reply)} ${index}`;
        if (!look || applied.has(step)) return;
        applied.add(step);
        apply(look);
      });
    }
  };
}

/** Lets the replies of an open thread change the app's look while they are written. */
export function useLiveLookChanges(rows: readonly DrawnRow[]): void {
  const [watch] = useState(() => createLookWatcher(applyThemeLook));
  useEffect(() => watch(rows), [watch, rows]);
}
