import { useConvex } from 'convex/react';
import { useContext, type ComponentProps } from 'react';
import { useWindowDimensions } from 'react-native';

import { clamp } from '@/foundation/clamp';
import { chipLabel, fileMentions } from '@/prose/file-mentions';
import { withoutOpenPath } from '@/prose/open-path';
import { GrowingProseFiles, ProseFilesContext, type ProseFiles } from '@/prose/prose-files';
import { Prose } from '@/prose/reply-prose';

import { offerFileActions, previewFile, type SavedFile } from './local-files';

interface Props extends ComponentProps<typeof Prose> {
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** Files that the reply handed over. */
  saved?: readonly SavedFile[];
}

/** Prose whose mentions of files on the person's computer are chips that open them. */
export function LocalProse(props: Props) {
  const { threadId, saved, ...prose } = props;
  return useContext(ProseFilesContext) ? <Prose {...prose} /> : <ProseWithChips {...props} />;
}

function ProseWithChips({ threadId, saved, text, ...prose }: Props) {
  const client = useConvex();
  const { width, fontScale } = useWindowDimensions();
  const room = chipRoom(width, fontScale);
  const whole = prose.live || prose.cutOff ? withoutOpenPath(text) : text;
  const { markdown, files } = fileMentions(whole, room);
  // The words at which a text was stopped stay. A path among them may lack its end, and opens nothing.
  const left = prose.cutOff ? text.slice(whole.length) : '';
  const source = { client, threadId, saved };
  const proseFiles: ProseFiles = {
    find(target) {
      const file = files.get(target);
      return file && { ...file, label: chipLabel(file, room) };
    },
    check: () => {},
    open: (file) => previewFile(file, source),
    hold: (file) => offerFileActions(file, source),
  };
  return (
    <GrowingProseFiles files={files.size > 0 ? proseFiles : null}>
      <Prose {...prose} text={markdown + left} />
    </GrowingProseFiles>
  );
}

/** How many characters of a file's name fit into a chip. */
const chipRoom = (width: number, fontScale: number) =>
  clamp(Math.floor((width - 96) / (9 * Math.min(fontScale, 1.35))), 13, 29);
