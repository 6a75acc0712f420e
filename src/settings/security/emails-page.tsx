/*
 * Lets a person add, verify, remove and choose the primary among their email addresses. `pending`
 * holds the address that waits for its code and decides which section is below the list: the code
 * entry, or the form for a new address. Adding leads through `sendCode` to `pending`, and `verify`
 * clears it again. All actions share one `busy` and one `error`. Failures in the lower sections
 * stay in their footer, while those of the list's menus are told in an alert.
 */
import { useUser } from '@clerk/expo';
import type { EmailAddressResource, UserResource } from '@clerk/expo/types';
import { useState } from 'react';

import { CODE_LENGTH } from '@/auth/input-checks';
import { agreesTo } from '@/controls/agrees-to';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { succeed } from '@/foundation/haptics';
import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel, disabled, fixedSize, lineLimit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { useNativeText, type TextHolder } from '@/kit/rows/native-text';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { ACCOUNT_ROUTES } from '../account/account-routes';
import { useAccountAction } from './account-action';
import { CodeField, EmailField } from './fields';
import { GuardedPage } from './guarded-page';
import { renewUser } from './renew-user';

/**
 * The key gives another user a fresh form, so no pending address or typed text carries over.
 */
export default function EmailsPage() {
  const { user } = useUser();
  return user && <EmailForm key={user.id} user={user} />;
}

/**
 * Keys for the one action under way. The buttons compare with them to pick their label.
 */
type Action = 'send' | 'verify' | 'resend' | 'primary' | 'remove';

const isVerified = ({ verification }: EmailAddressResource) => verification.status === 'verified';
/**
 * Capitals make no difference, so an address typed with other capitals is still found on the list.
 */
const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** Hands in the code for an address. An answer that is lost on the way leaves open whether it was taken: the account tells. */
async function prove(user: UserResource, email: EmailAddressResource, code: string): Promise<void> {
  try {
    await email.attemptVerification({ code });
  } catch (error) {
    // If the reload fails as well, the list as it was known before decides.
    const { emailAddresses } = await user.reload().catch(() => user);
    // Throws the first error and not that of the reload, as it is the one that says why the code
    // was refused. If the address turns out to be verified, the lost answer counts as success.
    if (!emailAddresses.some((now) => now.id === email.id && isVerified(now))) throw error;
  }
}

function EmailForm({ user }: { user: UserResource }) {
  const { guard, busy, error, run, clearError, tell } = useAccountAction<Action>(ACCOUNT_ROUTES.emails);
  const address = useNativeText();
  // Kept here and not in `VerifySection`, because sending and verifying both have to empty it.
  const code = useNativeText();
  const [pending, setPending] = useState<EmailAddressResource | null>(null);
  const isBusy = busy !== null;
  const emails = user.emailAddresses;

  // `pending` is set only after the code was sent. If sending fails, the form for a new address
  // stays, with the error in its footer.
  const sendCode = async (email: EmailAddressResource) => {
    await email.prepareVerification({ strategy: 'email_code' });
    setPending(email);
  };

  const add = async () => {
    // Spaces around the address are cut off. An empty one does nothing, also when sent from the
    // keyboard, where the turned-off button is no bar.
    const added = address.value.trim();
    if (!added) return;
    // After a code that didn't come or was called off, the address is on the list already. The service takes it only once.
    const listed = emails.find((email) => !isVerified(email) && isSame(email.emailAddress, added));
    // Creating and sending are one action, so a failure in either gives the same fallback words.
    // An unverified address that is already listed skips the creating.
    const result = await run(
      'send',
      async () => sendCode(listed ?? (await user.createEmailAddress({ email: added }))),
      "Couldn't add that email. Try again.",
    );
    if (result.ok) code.set('');
    // The list has the address also when its code could not be sent.
    renewUser(user);
  };
  // `run` has also put the message into `error`, which would show up under the form for a new
  // address. `tell` clears it there and shows an alert instead.
  const verifyListed = async (email: EmailAddressResource) => {
    const result = await run('send', () => sendCode(email), IN_A_MOMENT);
    if (result.ok) code.set('');
    else tell("Couldn't send the code", result.message);
  };
  const verify = async (typed: string) => {
    // The code can only be checked against the address it was sent to.
    if (!pending) return;
    const result = await run(
      'verify',
      () => prove(user, pending, typed.trim()),
      "Couldn't verify that email. Try again.",
    );
    if (result.ok) {
      succeed();
      setPending(null);
      address.set('');
      code.set('');
      // The code is wiped only after a failure with words. When the identity check was called off,
      // or another action was under way, the message is null and the typed code stays for another
      // try.
      renewUser(user);
    } else if (result.message) code.set('');
  };
  // Gives null with no pending address. A failure needs no handling here, as `run` puts it into
  // the footer of the open section.
  const resend = () =>
    pending &&
    run('resend', () => pending.prepareVerification({ strategy: 'email_code' }), "Couldn't send the code. Try again.");
  const makePrimary = async ({ id }: EmailAddressResource) => {
    const result = await run('primary', () => user.update({ primaryEmailAddressId: id }), IN_A_MOMENT);
    if (result.ok) succeed();
    else tell("Couldn't change your primary email", result.message);
  };
  // Stops at a failure, so `pending` and the list change only once the address is really gone.
  const remove = async (email: EmailAddressResource) => {
    const result = await run('remove', () => email.destroy(), IN_A_MOMENT);
    if (!result.ok) return tell("Couldn't remove that email", result.message);
    // Works from the current value, since `pending` may have changed during the request. Removing
    // the address that waits for its code closes the code entry, while another one stays open.
    setPending((current) => (current?.id === email.id ? null : current));
    renewUser(user);
  };
  const askToRemove = async (email: EmailAddressResource) => {
    const words = `${email.emailAddress} will no longer be on your account.`;
    if (await agreesTo('Remove', 'Remove this email?', words)) void remove(email);
  };

  return (
    <GuardedPage title="Email" guard={guard} reason="to change your email">
      <Section
        header={<SectionHeader>Email addresses</SectionHeader>}
        footer={emails.length > 1 && <SectionFooter>Tap an address to make it primary or remove it.</SectionFooter>}
      >
        {emails.map((email) => (
          <EmailRow
            key={email.id}
            email={email}
            primary={email.id === user.primaryEmailAddressId}
            off={isBusy}
            onVerify={() => void verifyListed(email)}
            onMakePrimary={() => void makePrimary(email)}
            onRemove={() => void askToRemove(email)}
          />
        ))}
      </Section>
      {pending ? (
        <VerifySection
          key={pending.id}
          address={pending.emailAddress}
          code={code}
          error={error}
          busy={busy}
          onChange={clearError}
          onVerify={(typed) => void verify(typed)}
          onResend={() => void resend()}
          onCancel={() => {
            // Both sections show the same `error`, so one about the code would otherwise move over
            // to the form. The typed address is kept, and sending it again finds it on the list.
            clearError();
            setPending(null);
          }}
        />
      ) : (
        <Section
          header={<SectionHeader>Add an email</SectionHeader>}
          footer={<SectionFooter error={error}>{"We'll send a code to the new address to confirm it's yours."}</SectionFooter>}
        >
          <EmailField text={address} returnKey="send" onChange={clearError} onSubmit={() => void add()} />
          <Button
            label={busy === 'send' ? 'Sending…' : 'Send code'}
            onPress={() => void add()}
            modifiers={[disabled(isBusy || !address.value.trim())]}
          />
        </Section>
      )}
    </GuardedPage>
  );
}

interface VerifySectionProps {
  address: string;
  code: TextHolder;
  error: string | null;
  busy: Action | null;
  /**
   * Called on each edit of the code, so an old error doesn't stand beside new input.
   */
  onChange: () => void;
  onVerify: (code: string) => void;
  onResend: () => void;
  onCancel: () => void;
}

/** Takes the code that was sent to an address. */
function VerifySection({ address, code, error, busy, onChange, onVerify, onResend, onCancel }: VerifySectionProps) {
  // Turns off all three buttons during any action, Cancel included, so `pending` isn't dropped
  // from here while a code is being checked.
  const off = [disabled(busy !== null)];
  return (
    <Section
      header={<SectionHeader>Verify your email</SectionHeader>}
      footer={<SectionFooter error={error}>{`Enter the ${CODE_LENGTH}-digit code sent to ${address}.`}</SectionFooter>}
    >
      <CodeField text={code} autoFocus onChange={onChange} onSubmit={() => onVerify(code.value)} onComplete={onVerify} />
      <Button label={busy === 'verify' ? 'Verifying…' : 'Verify'} onPress={() => onVerify(code.value)} modifiers={off} />
      <Button label={busy === 'resend' ? 'Sending…' : 'Resend code'} onPress={onResend} modifiers={off} />
      <Button label="Cancel" onPress={onCancel} modifiers={off} />
    </Section>
  );
}

interface EmailRowProps {
  email: EmailAddressResource;
  primary: boolean;
  /**
   * True during any action of the page, not just one on this address.
   */
  off: boolean;
  onVerify: () => void;
  onMakePrimary: () => void;
  onRemove: () => void;
}

/**
 * Keeps the state word whole, so a long address gives way to it.
 */
const STATE = [QUIET, lineLimit(1), fixedSize()];

function EmailRow({ email, primary, off, onVerify, onMakePrimary, onRemove }: EmailRowProps) {
  const isProven = isVerified(email);
  // Primary goes before the rest: such an address says "Primary" even if it is unverified.
  // Verified others show no state at all.
  const state = primary ? 'Primary' : isProven ? null : 'Unverified';
  const face = (
    <HStack>
      <RowLabel title={email.emailAddress} />
      <Spacer />
      {state && <Text modifiers={STATE}>{state}</Text>}
    </HStack>
  );
  // The primary address has no menu, so it can't be removed here. Another has to be made primary
  // first.
  if (primary) return face;
  return (
    <Menu
      label={face}
      modifiers={[accessibilityLabel([email.emailAddress, state].filter(Boolean).join(', ')), disabled(off)]}
    >
      {isProven ? <Button label="Make primary" onPress={onMakePrimary} /> : <Button label="Verify" onPress={onVerify} />}
      <Button role="destructive" label="Remove" onPress={onRemove} />
    </Menu>
  );
}
