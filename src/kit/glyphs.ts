import IconAlertTriangle from '@tabler/icons-react-native/IconAlertTriangle';
import IconAlertTriangleFilled from '@tabler/icons-react-native/IconAlertTriangleFilled';
import IconApps from '@tabler/icons-react-native/IconApps';
import IconArchive from '@tabler/icons-react-native/IconArchive';
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import IconArrowsLeftRight from '@tabler/icons-react-native/IconArrowsLeftRight';
import IconBell from '@tabler/icons-react-native/IconBell';
import IconBolt from '@tabler/icons-react-native/IconBolt';
import IconBrain from '@tabler/icons-react-native/IconBrain';
import IconCalendar from '@tabler/icons-react-native/IconCalendar';
import IconCamera from '@tabler/icons-react-native/IconCamera';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconCircle from '@tabler/icons-react-native/IconCircle';
import IconCircleArrowDown from '@tabler/icons-react-native/IconCircleArrowDown';
import IconCircleArrowUp from '@tabler/icons-react-native/IconCircleArrowUp';
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconCircleFilled from '@tabler/icons-react-native/IconCircleFilled';
import IconCirclePlus from '@tabler/icons-react-native/IconCirclePlus';
import IconCode from '@tabler/icons-react-native/IconCode';
import IconColorPicker from '@tabler/icons-react-native/IconColorPicker';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconCreditCard from '@tabler/icons-react-native/IconCreditCard';
import IconDots from '@tabler/icons-react-native/IconDots';
import IconEye from '@tabler/icons-react-native/IconEye';
import IconFile from '@tabler/icons-react-native/IconFile';
import IconFileSearch from '@tabler/icons-react-native/IconFileSearch';
import IconFileText from '@tabler/icons-react-native/IconFileText';
import IconFilter from '@tabler/icons-react-native/IconFilter';
import IconFilterFilled from '@tabler/icons-react-native/IconFilterFilled';
import IconFolder from '@tabler/icons-react-native/IconFolder';
import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';
import IconFolderPlus from '@tabler/icons-react-native/IconFolderPlus';
import IconFolderQuestion from '@tabler/icons-react-native/IconFolderQuestion';
import IconHash from '@tabler/icons-react-native/IconHash';
import IconInbox from '@tabler/icons-react-native/IconInbox';
import IconInfinity from '@tabler/icons-react-native/IconInfinity';
import IconKey from '@tabler/icons-react-native/IconKey';
import IconLayoutGrid from '@tabler/icons-react-native/IconLayoutGrid';
import IconLink from '@tabler/icons-react-native/IconLink';
import IconList from '@tabler/icons-react-native/IconList';
import IconListCheck from '@tabler/icons-react-native/IconListCheck';
import IconMail from '@tabler/icons-react-native/IconMail';
import IconMapPin from '@tabler/icons-react-native/IconMapPin';
import IconMessage from '@tabler/icons-react-native/IconMessage';
import IconMessageCircle from '@tabler/icons-react-native/IconMessageCircle';
import IconMoodSmile from '@tabler/icons-react-native/IconMoodSmile';
import IconPaperclip from '@tabler/icons-react-native/IconPaperclip';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconPhone from '@tabler/icons-react-native/IconPhone';
import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import IconPin from '@tabler/icons-react-native/IconPin';
import IconPlug from '@tabler/icons-react-native/IconPlug';
import IconPlus from '@tabler/icons-react-native/IconPlus';
import IconRosetteDiscountCheckFilled from '@tabler/icons-react-native/IconRosetteDiscountCheckFilled';
import IconSchool from '@tabler/icons-react-native/IconSchool';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import IconSend from '@tabler/icons-react-native/IconSend';
import IconServer from '@tabler/icons-react-native/IconServer';
import IconSparkles from '@tabler/icons-react-native/IconSparkles';
import IconStar from '@tabler/icons-react-native/IconStar';
import IconStarOff from '@tabler/icons-react-native/IconStarOff';
import IconTable from '@tabler/icons-react-native/IconTable';
import IconTag from '@tabler/icons-react-native/IconTag';
import IconTrash from '@tabler/icons-react-native/IconTrash';
import IconTrashFilled from '@tabler/icons-react-native/IconTrashFilled';
import IconUser from '@tabler/icons-react-native/IconUser';
import IconUserExclamation from '@tabler/icons-react-native/IconUserExclamation';
import IconUserKey from '@tabler/icons-react-native/IconUserKey';
import IconUserPlus from '@tabler/icons-react-native/IconUserPlus';
import IconUsers from '@tabler/icons-react-native/IconUsers';

import type { IconPair } from '@/foundation/icon';

/** The symbols that screens name, each with its drawing for phones and browsers that have no symbols of their own. */
const GLYPHS = {
  'arrow.up.right': IconArrowUpRight,
  'arrow.down.circle': IconCircleArrowDown,
  'arrow.up.circle': IconCircleArrowUp,
  'arrow.left.arrow.right': IconArrowsLeftRight,
  'chevron.right': IconChevronRight,
  checkmark: IconCheck,
  'checkmark.circle.fill': IconCircleCheckFilled,
  'checkmark.seal.fill': IconRosetteDiscountCheckFilled,
  circle: IconCircle,
  'circle.fill': IconCircleFilled,
  plus: IconPlus,
  'plus.circle': IconCirclePlus,
  ellipsis: IconDots,
  number: IconHash,
  infinity: IconInfinity,
  'exclamationmark.triangle': IconAlertTriangle,
  'exclamationmark.triangle.fill': IconAlertTriangleFilled,
  sparkles: IconSparkles,
  star: IconStar,
  'star.slash': IconStarOff,
  bolt: IconBolt,
  doc: IconFile,
  'doc.text': IconFileText,
  'doc.text.magnifyingglass': IconFileSearch,
  'doc.on.doc': IconCopy,
  folder: IconFolder,
  'folder.fill': IconFolderFilled,
  'folder.badge.plus': IconFolderPlus,
  'questionmark.folder': IconFolderQuestion,
  'questionmark.folder.fill': IconFolderQuestion,
  archivebox: IconArchive,
  tray: IconInbox,
  trash: IconTrash,
  'trash.fill': IconTrashFilled,
  paperclip: IconPaperclip,
  tablecells: IconTable,
  'list.bullet': IconList,
  checklist: IconListCheck,
  'square.grid.2x2': IconLayoutGrid,
  app: IconApps,
  tag: IconTag,
  link: IconLink,
  pin: IconPin,
  mappin: IconMapPin,
  calendar: IconCalendar,
  person: IconUser,
  'person.2': IconUsers,
  'person.badge.key': IconUserKey,
  'person.crop.circle.badge.exclamationmark': IconUserExclamation,
  'person.crop.circle.badge.plus': IconUserPlus,
  'face.smiling': IconMoodSmile,
  'bubble.left': IconMessageCircle,
  'text.bubble': IconMessage,
  envelope: IconMail,
  paperplane: IconSend,
  phone: IconPhone,
  bell: IconBell,
  photo: IconPhoto,
  'photo.on.rectangle': IconPhoto,
  camera: IconCamera,
  eye: IconEye,
  eyedropper: IconColorPicker,
  pencil: IconPencil,
  key: IconKey,
  creditcard: IconCreditCard,
  brain: IconBrain,
  graduationcap: IconSchool,
  magnifyingglass: IconSearch,
  'line.3.horizontal.decrease.circle': IconFilter,
  'line.3.horizontal.decrease.circle.fill': IconFilterFilled,
  powerplug: IconPlug,
  'server.rack': IconServer,
  'chevron.left.forwardslash.chevron.right': IconCode,
} as const satisfies Partial<Record<IconPair['sf'], IconPair['fallback']>>;

/** The drawing of a symbol, or undefined for one that isn't in the table. */
export const glyphOf = (name: string | undefined): IconPair | undefined =>
  name !== undefined && Object.hasOwn(GLYPHS, name)
    ? { sf: name as keyof typeof GLYPHS, fallback: GLYPHS[name as keyof typeof GLYPHS] }
    : undefined;
