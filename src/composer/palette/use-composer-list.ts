import { useMemo, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import { attachFrom, type AttachSource } from '@/attachments/attach-from';
import type { Notice } from '@/attachments/notice';
import type { Attachments } from '@/attachments/use-attachments';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { Draft, DraftView } from '../draft';
import { openStore } from '../open-screens';
import type { PaletteActions } from './palette-rows';
import { useCommandPalette } from './use-command-palette';
import { useComposerMentions, type MentionReach } from './use-composer-mentions';

interface Options extends DraftView {
  draft: Draft;
  attachments: Attachments;
  /** The person writes. */
  focused: boolean;
  reach: MentionReach;
  field: RefObject<TextInput | null>;
  say: (notice: Notice | null) => void;
  /** Given when no more files can be uploaded: takes the place of picking them. */
  onUploadsLocked?: () => void;
}

/** What the message can name, and the list from which it is chosen. */
export function useComposerList(options: Options) {
  const { draft, text, caret, attachments, focused, reach } = options;
  const { targets, ranges, ...mentions } = useComposerMentions({ text, attachments: attachments.attachments, reach });

  const attach = useSteadyCallback((source: AttachSource) => {
    const { onUploadsLocked, say } = options;
    if (onUploadsLocked) onUploadsLocked();
    else void attachFrom(source, attachments, say);
  });
  const browse = useSteadyCallback(() => {
    options.field.current?.blur();
    openStore();
  });
  const actions: PaletteActions = useMemo(
    () => ({
      onAddPhotos: () => attach('photos'),
      onAddFiles: () => attach('files'),
      onBrowseStore: browse,
    }),
    [attach, browse],
  );

  const palette = useCommandPalette({ text, caret, focused, targets, ranges, actions, onReplace: draft.replace });
  return { palette, ...mentions };
}
