import { SettingsPage } from '@/kit/pages/settings-page';

import { AppDownloads } from './app-downloads';
import { CloudComputerSection } from './cloud-computer-section';
import { LinkComputer } from './link-computer';
import { LinkedComputers } from './linked-computers';

/** Everything about the person's computers. */
const ComputersPage = () => (
  <SettingsPage title="Devices">
    <CloudComputerSection />
    <AppDownloads />
    <LinkComputer />
    <LinkedComputers />
  </SettingsPage>
);

export default ComputersPage;
