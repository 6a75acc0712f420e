/** The package names no types for its single icons, and importing from its root would bundle all of them. */
declare module '@tabler/icons-react-native/*' {
  import type { Icon } from '@tabler/icons-react-native';

  const icon: Icon;
  export default icon;
}
