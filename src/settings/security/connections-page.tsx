/*
 * Lists the accounts a person can sign in with and lets them connect or disconnect one. Every
 * change runs through `useAccountAction`, which allows one at a time and turns a failure into a
 * result, so the callers here show an alert instead of catching. Connecting creates the account at
 * the service, opens the provider's page, then reloads the user to see whether it worked. `busy`
 * holds the strategy or account id under way and turns off all the other rows.
 */
import { useClerk, useUser } from '@clerk/expo';
import type { ExternalAccountResource, UserResource } from '@clerk/expo/types';

import { placeNow } from '@/app-state/place';
import { agreesTo } from '@/controls/agrees-to';
import { openInPress } from '@/controls/open-in-press';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { succeed } from '@/foundation/haptics';
import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel, disabled, fixedSize, lineLimit } from '@/kit/modifiers';
import { ActionRow } from '@/kit/rows/action-row';
import { QUIET } from '@/kit/rows/bare-row';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { openSignInPage, signInReturnAddress } from '@/platform/browser-session';

import { ACCOUNT_ROUTES } from '../account/account-routes';
import { connectedAccounts, providerName, useSignInMethods, type Provider } from '../account/sign-in-methods';
import { useAccountAction } from './account-action';
import { GuardedPage } from './guarded-page';
import { renewUser } from './renew-user';

/**
 * Draws nothing without a user. The key gives another user a fresh form, with no state left from
 * the one before.
 */
export default function ConnectionsPage() {
  const { user } = useUser();
  return user && <ConnectionsForm key={user.id} user={user} />;
}

/** It has no words of its own: the page has some for whatever went wrong. */
class NotConnected extends Error {}

/** A browser may be set to open no windows at all. */
const BLOCKED = { ERR_WEB_BROWSER_BLOCKED: { message: 'Your browser kept the sign-in page from opening. Try again.' } };

/**
 * Brings a strategy into the form that connected accounts use for their provider: "oauth_google"
 * becomes "google".
 */
const providerOf = (strategy: string) => strategy.replace(/^oauth_/, '');

function ConnectionsForm({ user }: { user: UserResource }) {
  const kit = useClerk();
  const { guard, busy, run, tell } = useAccountAction(ACCOUNT_ROUTES.connections);
  const { providers } = useSignInMethods(user);
  const connected = connectedAccounts(user);
  // A provider is offered only while no connected account is its own. With Google connected,
  // "oauth_google" drops out of the list.
  const offered = providers.filter(({ strategy }) => connected.every(({ provider }) => provider !== providerOf(strategy)));

  // Returning early from the action counts as success, so someone who moved on or gave up gets no
  // alert. Only a throw reaches `tell`.
  const connect = async ({ strategy, name }: Provider) => {
    const redirectUrl = signInReturnAddress();
    // Taken before the first wait, so that it stands for the place where the button was pressed.
    const isHere = placeNow();
    const result = await run(
      strategy,
      async () => {
        const { verification } = await user.createExternalAccount({ strategy, redirectUrl });
        const page = verification?.externalVerificationRedirectURL;
        // Without a page to send the person to there is no way to go on, so this ends as a failure
        // with the fallback words.
        if (!page) throw new NotConnected();
        // The service may take long, and nobody who has gone on wants its page.
        if (!isHere()) return;
        const isFinished = await openInPress('sign-in', () => openSignInPage(String(page), redirectUrl));
        // Comes before the check of `isFinished`, so the list is renewed also when the page was
        // closed early. The search below needs it too, or it would look through the accounts from
        // before the sign-in.
        await user.reload();
        if (!isFinished) return;
        // An earlier try that was given up has left an account that is not connected.
        const found = connectedAccounts(kit.user ?? user).some(({ provider }) => provider === providerOf(strategy));
        // A finished visit to the page doesn't prove a connection: the account must be among the
        // connected ones after the reload.
        if (!found) throw new NotConnected();
        succeed();
      },
      'That account may already be connected to another Korvu account.',
      BLOCKED,
    );
    if (!result.ok) tell(`Couldn't connect ${name}`, result.message);
  };
  // The account's id is the key here, so no "Connect" row shows itself as busy, though all of them
  // are off meanwhile.
  const disconnect = async (account: ExternalAccountResource) => {
    const result = await run(account.id, () => account.destroy(), IN_A_MOMENT);
    if (result.ok) renewUser(user);
    else tell(`Couldn't disconnect ${providerName(account)}`, result.message);
  };
  // Nothing is sent unless the person agrees. The disconnecting isn't awaited, so this ends with
  // the question.
  const askToDisconnect = async (account: ExternalAccountResource) => {
    const title = providerName(account);
    const words = `You'll no longer be able to sign in with ${title}.`;
    if (await agreesTo('Disconnect', `Disconnect ${title}?`, words)) void disconnect(account);
  };

  return (
    <GuardedPage title="Connected accounts" guard={guard} reason="to change your connected accounts">
      <Section
        footer={
          <SectionFooter>
            {connected.length > 0
              ? 'You can sign in to Korvu with a connected account. Tap one to disconnect it.'
              : 'Connect an account to sign in to Korvu with it.'}
          </SectionFooter>
        }
      >
        {connected.map((account) => (
          <Menu
            key={account.id}
            label={<AccountLabel account={account} />}
            modifiers={[accessibilityLabel(`${providerName(account)}, ${account.emailAddress}`), disabled(busy !== null)]}
          >
            <Button role="destructive" label="Disconnect" onPress={() => askToDisconnect(account)} />
          </Menu>
        ))}
        {offered.map((provider) => (
          <ActionRow
            key={provider.strategy}
            external
            title={`Connect ${provider.name}`}
            busy={busy === provider.strategy}
            off={busy !== null}
            onPress={() => void connect(provider)}
          />
        ))}
      </Section>
    </GuardedPage>
  );
}

/**
 * For the address beside the name: one line at most, however long it is.
 */
const ADDRESS = [QUIET, lineLimit(1)];
/** A long address gives way, and not the name. */
const WHOLE = [fixedSize()];

/**
 * The name keeps its full width in a stack of its own, and the spacer pushes the address to the
 * far side.
 */
const AccountLabel = ({ account }: { account: ExternalAccountResource }) => (
  <HStack>
    <HStack modifiers={WHOLE}>
      <RowLabel title={providerName(account)} />
    </HStack>
    <Spacer />
    <Text modifiers={ADDRESS}>{account.emailAddress}</Text>
  </HStack>
);
