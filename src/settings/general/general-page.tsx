import { showSuggestionsPref } from '@/app-state/show-suggestions';
import { autoScrollPref, showStatsPref } from '@/app-state/transcript-prefs';
import { askLongPastePref, REPLY_ENTER_NAMES, REPLY_ENTERS, replyEnterPref } from '@/composer/composer-prefs';
import { APPEARANCES, chooseAppearance, useAppearance, type Appearance } from '@/foundation/appearance';
import { useStore } from '@/foundation/store';
import { SettingsPage } from '@/kit/pages/settings-page';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { realKeyboard } from '@/platform/real-keyboard';
import { UNIT_NAMES, UNITS, useChooseUnits, useUnits } from '@/weather/units';

import { SegmentedChoice, SwitchRow } from './choice-rows';
import { NotificationSwitches } from './notification-switches';
import { PreferencesSection } from './preferences-section';

const APPEARANCE_NAMES: Readonly<Record<Appearance, string>> = { system: 'System', light: 'Light', dark: 'Dark' };

export default function GeneralPage() {
  return (
    <SettingsPage title="General">
      <AppearanceSection />
      <UnitsSection />
      <SendingSection />
      <ThreadSwitches />
      <NotificationSwitches />
      <PreferencesSection />
    </SettingsPage>
  );
}

const AppearanceSection = () => (
  <Section header={<SectionHeader>Appearance</SectionHeader>}>
    <SegmentedChoice
      label="Appearance"
      options={APPEARANCES}
      names={APPEARANCE_NAMES}
      selection={useAppearance()}
      onChange={chooseAppearance}
    />
  </Section>
);

const UnitsSection = () => (
  <Section
    header={<SectionHeader>Units</SectionHeader>}
    footer={
      <SectionFooter>{"Temperature and wind when a reply checks the weather. Auto goes by this phone's region."}</SectionFooter>
    }
  >
    <SegmentedChoice label="Units" options={UNITS} names={UNIT_NAMES} selection={useUnits()} onChange={useChooseUnits()} />
  </Section>
);

const OR_KEYS = realKeyboard.isUsed() ? ', or press Ctrl and Enter,' : '';

const SendingSection = () => (
  <Section
    header={<SectionHeader>Sending while Korvu replies</SectionHeader>}
    footer={
      <SectionFooter>
        {`Steer changes the reply in progress. Queue waits for it to end. Hold the send button${OR_KEYS} to do the other.`}
      </SectionFooter>
    }
  >
    <SegmentedChoice
      label="Sending while Korvu replies"
      options={REPLY_ENTERS}
      names={REPLY_ENTER_NAMES}
      selection={useStore(replyEnterPref)}
      onChange={replyEnterPref.set}
    />
  </Section>
);

const ThreadSwitches = () => (
  <Section header={<SectionHeader>Threads</SectionHeader>}>
    <SwitchRow title="Auto-scroll" description="Follow new messages as they stream in." pref={autoScrollPref} />
    <SwitchRow
      title="Show stats"
      description="Show tokens, response time and plan usage under each reply."
      pref={showStatsPref}
    />
    <SwitchRow title="Ask about long pastes" description="Offer to attach long pastes as a .md file." pref={askLongPastePref} />
    <SwitchRow
      title="Home suggestions"
      description="Things to ask, under the greeting on a new thread."
      pref={showSuggestionsPref}
    />
  </Section>
);
