import { useEffect, useState } from 'react';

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

/** Applies each look once, and only of replies that were seen while they were written: old ones change nothing. */
export function createLookWatcher(apply: (look: ThemeLook) => void) {
  /** By the edition of a reply, the steps whose look was applied. */
  let watched: ReadonlyMap<string, Set<number>> = new Map();

  return (rows: readonly DrawnRow[]) => {
    const replies = rows
      .map(({ message }) => message)
      .filter((message): message is AssistantMessage => message.role === 'assistant')
      .filter((message) => isLiveRow(message) || watched.has(editionOf(message)));
    watched = new Map(replies.map((reply) => [editionOf(reply), watched.get(editionOf(reply)) ?? new Set()]));
    for (const reply of replies) {
      const applied = watched.get(editionOf(reply));
      reply.phases.forEach((phase, index) => {
        const look = lookOf(phase);
        if (!look || !applied || applied.has(index)) return;
        applied.add(index);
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
