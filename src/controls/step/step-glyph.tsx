import IconAppWindowFilled from '@tabler/icons-react-native/IconAppWindowFilled';
import IconBrain from '@tabler/icons-react-native/IconBrain';
import IconBulbFilled from '@tabler/icons-react-native/IconBulbFilled';
import IconChartBar from '@tabler/icons-react-native/IconChartBar';
import IconChecklist from '@tabler/icons-react-native/IconChecklist';
import IconCloudFilled from '@tabler/icons-react-native/IconCloudFilled';
import IconCode from '@tabler/icons-react-native/IconCode';
import IconDeviceDesktopFilled from '@tabler/icons-react-native/IconDeviceDesktopFilled';
import IconEyeFilled from '@tabler/icons-react-native/IconEyeFilled';
import IconFileDescriptionFilled from '@tabler/icons-react-native/IconFileDescriptionFilled';
import IconFilePencil from '@tabler/icons-react-native/IconFilePencil';
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';
import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';
import IconHistory from '@tabler/icons-react-native/IconHistory';
import IconLayoutGridAdd from '@tabler/icons-react-native/IconLayoutGridAdd';
import IconMathFunction from '@tabler/icons-react-native/IconMathFunction';
import IconMessageDots from '@tabler/icons-react-native/IconMessageDots';
import IconMessageFilled from '@tabler/icons-react-native/IconMessageFilled';
import IconPaletteFilled from '@tabler/icons-react-native/IconPaletteFilled';
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import IconPhotoSearch from '@tabler/icons-react-native/IconPhotoSearch';
import IconPlugConnected from '@tabler/icons-react-native/IconPlugConnected';
import IconRobot from '@tabler/icons-react-native/IconRobot';
import IconSchool from '@tabler/icons-react-native/IconSchool';
import IconTerminal2 from '@tabler/icons-react-native/IconTerminal2';
import IconWorld from '@tabler/icons-react-native/IconWorld';

import { Icon, type IconPair } from '@/foundation/icon';

export const STEP_GLYPH = 18;

const code: IconPair = { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode };
const textFile: IconPair = { sf: 'doc.text.fill', fallback: IconFileTextFilled };
const folder: IconPair = { sf: 'folder.fill', fallback: IconFolderFilled };

/** The glyph of each kind of step in a reply. */
export const STEP_GLYPHS = {
  thought: { sf: 'lightbulb.fill', fallback: IconBulbFilled },
  search: { sf: 'globe', fallback: IconWorld },
  fetch: textFile,
  imageSearch: { sf: 'photo.on.rectangle.angled', fallback: IconPhotoSearch },
  calc: { sf: 'function', fallback: IconMathFunction },
  mcp: { sf: 'powerplug.fill', fallback: IconPlugConnected },
  skill: { sf: 'graduationcap.fill', fallback: IconSchool },
  history: { sf: 'clock.arrow.circlepath', fallback: IconHistory },
  memory: { sf: 'brain', fallback: IconBrain },
  theme: { sf: 'paintpalette.fill', fallback: IconPaletteFilled },
  file: textFile,
  python: code,
  presented: folder,
  plan: { sf: 'checklist', fallback: IconChecklist },
  agents: { sf: 'person.2.fill', fallback: IconRobot },
  weather: { sf: 'cloud.sun.fill', fallback: IconCloudFilled },
  chart: { sf: 'chart.bar.fill', fallback: IconChartBar },
  integrationSuggestion: { sf: 'square.grid.2x2.fill', fallback: IconLayoutGridAdd },
  projectSuggestion: folder,
  image: { sf: 'photo.fill', fallback: IconPhotoFilled },
  question: { sf: 'ellipsis.bubble.fill', fallback: IconMessageDots },
  document: { sf: 'doc.richtext.fill', fallback: IconFileDescriptionFilled },
  html: { sf: 'macwindow', fallback: IconAppWindowFilled },
  computer: { sf: 'cloud.fill', fallback: IconCloudFilled },
  code,
  codeAction: code,
  command: { sf: 'terminal.fill', fallback: IconTerminal2 },
  fileChange: { sf: 'square.and.pencil', fallback: IconFilePencil },
  work: { sf: 'desktopcomputer', fallback: IconDeviceDesktopFilled },
  steer: { sf: 'bubble.left.fill', fallback: IconMessageFilled },
  look: { sf: 'eye.fill', fallback: IconEyeFilled },
} as const satisfies Record<string, IconPair>;

export type StepMark = keyof typeof STEP_GLYPHS;

export function StepGlyph({ mark, open = false }: { mark: StepMark; open?: boolean }) {
  return <Icon {...STEP_GLYPHS[mark]} size={STEP_GLYPH} ink={open ? 'foregroundSoft' : 'foregroundMuted'} />;
}
