/*
 * Maps each glyph that a file description can carry to a pair of icons: the name of an SF Symbol
 * and a Tabler component to fall back on. It holds data only; the choice between the two is made
 * by whoever draws the pair. Each component is imported from its own path, so the package's index
 * with its whole set is not pulled in.
 */
import IconBook from '@tabler/icons-react-native/IconBook';
import IconBox from '@tabler/icons-react-native/IconBox';
import IconCalendarFilled from '@tabler/icons-react-native/IconCalendarFilled';
import IconFileCodeFilled from '@tabler/icons-react-native/IconFileCodeFilled';
import IconFileFilled from '@tabler/icons-react-native/IconFileFilled';
import IconFileMusicFilled from '@tabler/icons-react-native/IconFileMusicFilled';
import IconFileSpreadsheet from '@tabler/icons-react-native/IconFileSpreadsheet';
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';
import IconFileTypography from '@tabler/icons-react-native/IconFileTypography';
import IconFileZip from '@tabler/icons-react-native/IconFileZip';
import IconMailFilled from '@tabler/icons-react-native/IconMailFilled';
import IconMovie from '@tabler/icons-react-native/IconMovie';
import IconNotebook from '@tabler/icons-react-native/IconNotebook';
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import IconPresentationFilled from '@tabler/icons-react-native/IconPresentationFilled';
import IconUserFilled from '@tabler/icons-react-native/IconUserFilled';

import type { IconPair } from '../icon';

import type { FileGlyph } from './table';

/**
 * The Record type demands an entry for every glyph, so a glyph added to the table of kinds fails
 * to compile until it has its icons here. The symbol names are not shared, but "text" and
 * "document" have the same fallback and look alike where that one is drawn. Symbol names are
 * checked only as far as IconPair types them.
 */
export const FILE_ICONS: Record<FileGlyph, IconPair> = {
  file: { sf: 'doc.fill', fallback: IconFileFilled },
  text: { sf: 'doc.richtext.fill', fallback: IconFileTextFilled },
  document: { sf: 'doc.text.fill', fallback: IconFileTextFilled },
  sheet: { sf: 'tablecells.fill', fallback: IconFileSpreadsheet },
  slides: { sf: 'rectangle.fill.on.rectangle.angled.fill', fallback: IconPresentationFilled },
  code: { sf: 'doc.plaintext.fill', fallback: IconFileCodeFilled },
  image: { sf: 'photo.fill', fallback: IconPhotoFilled },
  audio: { sf: 'waveform', fallback: IconFileMusicFilled },
  video: { sf: 'film.fill', fallback: IconMovie },
  archive: { sf: 'doc.zipper', fallback: IconFileZip },
  notebook: { sf: 'book.pages.fill', fallback: IconNotebook },
  mail: { sf: 'envelope.fill', fallback: IconMailFilled },
  calendar: { sf: 'calendar', fallback: IconCalendarFilled },
  contact: { sf: 'person.crop.rectangle.fill', fallback: IconUserFilled },
  book: { sf: 'book.closed.fill', fallback: IconBook },
  font: { sf: 'textformat', fallback: IconFileTypography },
  model: { sf: 'cube.fill', fallback: IconBox },
};
