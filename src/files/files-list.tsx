/*
 * Draws a thread's files in four sections and settles what a press on a row opens. A press ends in
 * onOpen, which hands the file to the parent, or in openLink for attachments that neither the
 * picture viewer nor the file sheet takes. Rows of made files follow their own records and report
 * through noteGone when one is gone. The set of those ids feeds back into which headings show and
 * whether the empty notice appears.
 */
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import { memo, useState, type ReactNode } from 'react';

import { SectionHeading } from '@/controls/section-heading';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { formatSize } from '@/foundation/file-kinds/format-size';
import type { IconPair } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import type { ViewerOrigin } from '@/media/picture-viewer';

import { FileRow } from './file-row';
import { NoFiles } from './files-notice';
import { MadeFileRow } from './made-file-row';
import { opensInSheet } from './open-file';
import type { OpenedFile } from './opened-file';
import { isPictureFile, sentPictureIndex, viewerImages, type SentFile, type ThreadFiles } from './thread-files';

const PICTURE: IconPair = { sf: 'photo.fill', fallback: IconPhotoFilled };

interface Props {
  files: ThreadFiles;
  threadId: string;
  onOpen: (file: OpenedFile) => void;
}

/** A thread's files, by what they are. */
export const FilesList = memo(function FilesList({ files, threadId, onOpen }: Props) {
  // Rows of generated images pass their own position as an index into this list, so viewerImages
  // has to put those first and in the same order. Sent pictures get their index from
  // sentPictureIndex instead.
  const images = viewerImages(files);
  const { gone, noteGone } = useGone();
  // Called in two steps: the index is fixed while the row is drawn, and the origin comes with the
  // press.
  const openPicture = (index: number) => (origin?: ViewerOrigin) =>
    onOpen({ kind: 'pictures', request: { images, index, origin } });

  const openAttachment = (attachment: SentFile) => {
    const { name, type, size, url } = attachment;
    // Pictures are tested first because opensInSheet turns down only audio and video. With the two
    // tests swapped, a picture would open in the file sheet.
    if (isPictureFile(attachment)) return openPicture(sentPictureIndex(files, attachment));
    if (opensInSheet(attachment)) return () => onOpen({ kind: 'file', file: { name, type, size, url } });
    return () => openLink(url);
  };
  const made = (file: ThreadFiles['documents'][number]) => (
    <MadeFileRow key={file.id} file={file} threadId={threadId} onOpen={onOpen} onGone={noteGone} />
  );
  // True for an empty list too. With ids a and b listed and only a gone it is false, so the
  // heading stays for b.
  const areGone = (list: ThreadFiles['documents']) => list.every(({ id }) => gone.has(id));

  const sections: { label: string; rows: ReactNode[]; isEmpty?: boolean }[] = [
    { label: 'Apps and visuals', rows: files.visuals.map(made), isEmpty: areGone(files.visuals) },
    { label: 'Documents', rows: files.documents.map(made), isEmpty: areGone(files.documents) },
    {
      label: 'Images',
      rows: files.images.map(({ id, url, prompt }, index) => (
        <FileRow key={id} glyph={PICTURE} picture={url} name={prompt ?? 'Generated image'} onPress={openPicture(index)} />
      )),
    },
    {
      label: 'Attachments',
      rows: files.attachments.map((attachment) => (
        <AttachmentRow key={attachment.id} attachment={attachment} onPress={openAttachment(attachment)} />
      )),
    },
  ];
  // Counting rows isn't enough, since a gone record still has a row element that draws nothing.
  // Images and attachments set no isEmpty, so for them the count alone decides.
  const shown = sections.filter(({ rows, isEmpty }) => rows.length > 0 && !isEmpty);
  // Sections that aren't shown are still rendered, without a heading. Their rows must stay mounted
  // to go on following their records, or none could report that it came back.
  return (
    <>
      {sections.map((section) => (
        <FilesSection key={section.label} label={shown.includes(section) ? section.label : null} leading={section === shown[0]}>
          {section.rows}
        </FilesSection>
      ))}
      {shown.length === 0 && <NoFiles />}
    </>
  );
});

/** What the rows know to be gone. They stay, as a record that couldn't be had may yet come. */
function useGone() {
  const [gone, setGone] = useState<ReadonlySet<string>>(new Set());
  // Made once, in the state's initialiser, so its identity never changes. The rows' effects depend
  // on it and would run after every render of the list if it were new each time.
  const [noteGone] = useState(() => (id: string, isGone: boolean) =>
    setGone((ids) => {
      // Handing back the same set tells React that nothing changed. Rows report on mounting even
      // when their record is there, and a new set each time would draw the list again for nothing.
      if (ids.has(id) === isGone) return ids;
      // With a and b gone, a report that a is back leaves only b, and a report that c is gone
      // gives a, b and c.
      const others = [...ids].filter((other) => other !== id);
      return new Set(isGone ? [...others, id] : others);
    }),
  );
  return { gone, noteGone };
}

interface SectionProps {
  /** Null when there is nothing to head. */
  label: string | null;
  /** Nothing stands above it. */
  leading: boolean;
  children: ReactNode;
}

const FilesSection = ({ label, leading, children }: SectionProps) => (
  <>
    {label !== null && <SectionHeading label={label} leading={leading} />}
    {children}
  </>
);

/**
 * The row is marked as leaving the app under the same conditions that send openAttachment to
 * openLink. The two have to change together, or the mark no longer matches the press.
 */
function AttachmentRow({ attachment, onPress }: { attachment: SentFile; onPress: (origin?: ViewerOrigin) => void }) {
  const { glyph, label } = describeFile(attachment);
  const isPicture = isPictureFile(attachment);
  return (
    <FileRow
      glyph={FILE_ICONS[glyph]}
      picture={isPicture ? attachment.url : undefined}
      name={attachment.name}
      detail={`${label} · ${formatSize(attachment.size)}`}
      middleEllipsis
      leaves={!isPicture && !opensInSheet(attachment)}
      onPress={onPress}
    />
  );
}
