/*
 * Shows one store entry on a page of its own, with its header, description and, for an app, its
 * abilities. EntryGate takes the page's param and hands an entry to Listing, which shares one
 * install state between the action button and the note under the header. Keys are asked for on
 * another page, so for an app that needs them the button leads there.
 */
import { useColors } from '@/foundation/theme/theme';
import { foregroundStyle } from '@/kit/modifiers';
import { routeOf, STORE_ROUTES } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';
import type { StoreEntry } from '@/store/entries';
import { PLAN_REQUIRED } from '@/store/failure-words';
import { useEntryInstall, type EntryInstall } from '@/store/use-entry-install';

import { EntryGate } from './entry-gate';
import { ListingAbilities } from './listing-abilities';
import { ListingAction, ListingHeader } from './listing-header';

const SKILL_NOTE = 'A skill is a set of instructions Korvu follows when a chat calls for it.';

/** One entry of the store. */
export default function ListingPage({ param }: { param: string | null }) {
  return <EntryGate entryId={param}>{(entry) => <Listing entry={entry} />}</EntryGate>;
}

function Listing({ entry }: { entry: StoreEntry }) {
  const { foregroundSoft } = useColors();
  const openPage = useOpenPage();
  const seePlans = useOpenPlans();
  const install = useEntryInstall(entry);
  const { id, kind, description } = entry;

  const askKeys = (another: boolean) => {
    // An error from an earlier try would otherwise still stand under the header when the person
    // comes back from the keys page.
    install.clearError();
    openPage(routeOf(another ? STORE_ROUTES.anotherKeys : STORE_ROUTES.keys, id));
  };
  const isSkill = kind === 'skill';
  // A skill without a description shows SKILL_NOTE as its text; with one, the note moves to the
  // footer, so it never appears twice. Anything else without a description leaves this empty, and
  // the section is dropped.
  const about = description || (isSkill ? SKILL_NOTE : '');
  return (
    <SettingsPage title="">
      <Section>
        <ListingHeader
          entry={entry}
          action={<ListingAction entry={entry} install={install} onAskKeys={askKeys} onSeePlans={seePlans} />}
          note={noteOf(entry, install)}
        />
      </Section>
      {about && (
        <Section footer={isSkill && description && <SectionFooter>{SKILL_NOTE}</SectionFooter>}>
          <Text modifiers={[foregroundStyle(foregroundSoft)]}>{about}</Text>
        </Section>
      )}
      {entry.kind === 'app' && <ListingAbilities app={entry} />}
    </SettingsPage>
  );
}

/** What there is to say about how the entry stands. */
function noteOf(entry: StoreEntry, { error, adding, standing, signingIn, accounts }: EntryInstall) {
  const { name } = entry;
  const note = (text: string) => ({ text, bad: false });
  const signsIn = entry.kind === 'app' && entry.auth === 'oauth';
  // The order of these checks decides which note wins. An error beats everything, and adding comes
  // before installed, because an app gaining another account is already installed and would get
  // the general note instead.
  if (error) return { text: error, bad: true };
  if (adding && signsIn) return note(`Sign in to the other ${name} account in the browser.`);
  if (standing === 'installed') {
    if (entry.kind === 'skill') return note('Korvu follows it when a chat calls for it.');
    if (accounts > 1) return note(`Connected with ${accounts} accounts. Say which one in a chat, or type @ and pick it.`);
    return note(`Ask for what you need in a chat and Korvu uses ${name}.`);
  }
  if (standing === 'needs-plan') return note(PLAN_REQUIRED);
  if (signingIn) return note(`Finish signing in to ${name} in the browser.`);
  // Undefined leaves the header without a note. Only an unfinished app that signs in with OAuth
  // still has something to say here.
  return signsIn && entry.unfinished ? note(`Installed, but not signed in to ${name} yet.`) : undefined;
}
