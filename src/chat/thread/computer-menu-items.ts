import IconCircleMinus from '@tabler/icons-react-native/IconCircleMinus';
import IconCloud from '@tabler/icons-react-native/IconCloud';
import IconDeviceDesktop from '@tabler/icons-react-native/IconDeviceDesktop';

import type { ThreadComputer } from '@/code/computers/thread-computer';
import type { MenuItem } from '@/controls/menu/menu-row';

/** Says which computer a thread uses, and lets it go on without. */
export const computerMenuItems = ({ name, online, cloud }: ThreadComputer, stop: () => void): MenuItem[] => [
  {
    key: 'computer',
    label: online ? `On ${name}` : `${name} is offline`,
    sf: cloud ? 'cloud' : 'desktopcomputer',
    icon: cloud ? IconCloud : IconDeviceDesktop,
    disabled: true,
  },
  {
    key: 'computer-stop',
    label: 'Stop using this computer',
    sf: 'minus.circle',
    icon: IconCircleMinus,
    onPress: stop,
  },
];
