import { SolidGroundContext } from '@/foundation/theme/theme';

import { AppShell } from './app-shell';

export const HomeScreen = () => (
  <SolidGroundContext value={false}>
    <AppShell />
  </SolidGroundContext>
);
