import Constants from 'expo-constants';

import { SECTION_LABELS, type SettingsSection } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { PAGES } from './pages';
import { useSignOut } from './use-sign-out';

const ACCOUNT: readonly SettingsSection[] = ['account', 'billing', 'usage', 'extra-usage'];
const APP: readonly SettingsSection[] = ['general', 'personalization', 'models', 'memory', 'integrations', 'devices', 'code'];

/** What leads to a page that doesn't stand yet is out of sight. */
const stands = (section: SettingsSection) => Object.hasOwn(PAGES, section);

/** The first page of settings. */
export function RootList() {
  const { busy, confirm } = useSignOut();
  const version = Constants.expoConfig?.version;
  return (
    <SettingsPage title="Settings">
      <Group title="Account" sections={ACCOUNT.filter(stands)} />
      <Group title="App" sections={APP.filter(stands)} />
      <Section footer={<SectionFooter>{version ? `Version ${version}` : null}</SectionFooter>}>
        <ActionRow destructive title={busy ? 'Signing out…' : 'Sign out'} onPress={confirm} />
      </Section>
    </SettingsPage>
  );
}

const Group = ({ title, sections }: { title: string; sections: readonly SettingsSection[] }) =>
  sections.length > 0 && (
    <Section header={<SectionHeader>{title}</SectionHeader>}>
      {sections.map((section) => (
        <NavRow key={section} value={section} title={SECTION_LABELS[section]} />
      ))}
    </Section>
  );
