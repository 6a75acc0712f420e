import IconCode from '@tabler/icons-react-native/IconCode';
import IconFileFilled from '@tabler/icons-react-native/IconFileFilled';
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';
import IconFileTypePdf from '@tabler/icons-react-native/IconFileTypePdf';
import IconFileZip from '@tabler/icons-react-native/IconFileZip';
import IconPresentationFilled from '@tabler/icons-react-native/IconPresentationFilled';
import IconTableFilled from '@tabler/icons-react-native/IconTableFilled';
import IconVideoFilled from '@tabler/icons-react-native/IconVideoFilled';

import { Icon, type IconPair } from '@/foundation/icon';

import type { AttachmentKind } from './file-types';

const GLYPHS: Record<AttachmentKind, IconPair> = {
  video: { sf: 'video.fill', fallback: IconVideoFilled },
  pdf: { sf: 'doc.richtext.fill', fallback: IconFileTypePdf },
  document: { sf: 'doc.text.fill', fallback: IconFileTextFilled },
  spreadsheet: { sf: 'tablecells.fill', fallback: IconTableFilled },
  presentation: { sf: 'play.rectangle.fill', fallback: IconPresentationFilled },
  archive: { sf: 'doc.zipper', fallback: IconFileZip },
  code: { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode },
  file: { sf: 'doc.fill', fallback: IconFileFilled },
};

interface Props {
  kind: AttachmentKind;
  color: string;
  size?: number;
}

export const FileGlyph = ({ kind, color, size = 20 }: Props) => <Icon {...GLYPHS[kind]} size={size} color={color} />;
