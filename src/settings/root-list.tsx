import { useUser } from '@clerk/expo';
import Constants from 'expo-constants';

import { currentPlanIdOf } from '@/billing/plans/plan-ids';
import { planNameOf } from '@/billing/plans/standing';
import { useReadyBilling } from '@/billing/use-billing';
import { useColors } from '@/foundation/theme/theme';
import { SECTION_LABELS, type SettingsSection } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { useFollowedAccount } from './follow-account';
import { openSupport, openWebApp } from './outside-pages';
import { ProfileRow } from './profile-row';
import { useOffers, useRowDetails } from './row-details';
import { useSignOut } from './use-sign-out';

const ACCOUNT: readonly SettingsSection[] = ['account', 'billing', 'usage', 'extra-usage'];
const APP: readonly SettingsSection[] = ['general', 'personalization', 'models', 'memory', 'integrations', 'devices', 'code'];

/** The first page of settings. */
export function RootList() {
  const { busy, confirm } = useSignOut();
  const { foreground } = useColors();
  const isOffered = useOffers();
  const details = useRowDetails();
  useFollowedAccount();
  const version = Constants.expoConfig?.version;

  const group = (title: string, sections: readonly SettingsSection[]) => {
    const shown = sections.filter(isOffered);
    return (
      shown.length > 0 && (
        <Section header={<SectionHeader>{title}</SectionHeader>}>
          {shown.map((section) => (
            <NavRow key={section} value={section} title={SECTION_LABELS[section]} detail={details[section]} />
          ))}
        </Section>
      )
    );
  };
  return (
    <SettingsPage title="Settings">
      <Person />
      {group('Account', ACCOUNT)}
      {group('App', APP)}
      <Section>
        <ActionRow external title="Korvu on the web" onPress={() => openWebApp(foreground)} />
        <ActionRow external title="Support" onPress={() => openSupport(foreground)} />
      </Section>
      <Section footer={<SectionFooter>{version ? `Version ${version}` : null}</SectionFooter>}>
        <ActionRow destructive title={busy ? 'Signing out…' : 'Sign out'} onPress={confirm} />
      </Section>
    </SettingsPage>
  );
}

function Person() {
  const { user } = useUser();
  const billing = useReadyBilling();
  return (
    user && (
      <Section>
        <ProfileRow
          user={user}
          plan={billing ? planNameOf(billing) : undefined}
          planId={billing && currentPlanIdOf(billing)}
        />
      </Section>
    )
  );
}
