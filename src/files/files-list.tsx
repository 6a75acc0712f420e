import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import { memo, type ReactNode } from 'react';

import { SectionHeading } from '@/controls/section-heading';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { formatSize } from '@/foundation/file-kinds/format-size';
import type { IconPair } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import type { ViewerOrigin } from '@/media/picture-viewer';

import { FileRow } from './file-row';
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
  const images = viewerImages(files);
  const openPicture = (index: number) => (origin?: ViewerOrigin) =>
    onOpen({ kind: 'pictures', request: { images, index, origin } });

  const openAttachment = (attachment: SentFile) => {
    const { name, type, size, url } = attachment;
    if (isPictureFile(attachment)) return openPicture(sentPictureIndex(files, attachment));
    if (opensInSheet(attachment)) return () => onOpen({ kind: 'file', file: { name, type, size, url } });
    return () => openLink(url);
  };
  const made = (file: ThreadFiles['documents'][number]) => (
    <MadeFileRow key={file.id} file={file} threadId={threadId} onOpen={onOpen} />
  );

  const sections: { label: string; rows: ReactNode[] }[] = [
    { label: 'Apps and visuals', rows: files.visuals.map(made) },
    { label: 'Documents', rows: files.documents.map(made) },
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
  return sections
    .filter(({ rows }) => rows.length > 0)
    .map(({ label, rows }, place) => (
      <FilesSection key={label} label={label} leading={place === 0}>
        {rows}
      </FilesSection>
    ));
});

interface SectionProps {
  label: string;
  /** Nothing stands above it. */
  leading: boolean;
  children: ReactNode;
}

const FilesSection = ({ label, leading, children }: SectionProps) => (
  <>
    <SectionHeading label={label} leading={leading} />
    {children}
  </>
);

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
