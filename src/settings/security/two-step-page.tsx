import { useUser } from '@clerk/expo';
import type { UserResource } from '@clerk/expo/types';
import { useState } from 'react';

import { CODE_LENGTH } from '@/auth/input-checks';
import { agreesTo } from '@/controls/agrees-to';
import { succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { Button } from '@/kit/button';
import { disabled, font, textSelection } from '@/kit/modifiers';
import { useNativeText } from '@/kit/rows/native-text';
import { FactRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';
import { showAlert } from '@/platform/alert';
import { writeClipboard } from '@/platform/clipboard';
import { links } from '@/platform/links';

import { ACCOUNT_ROUTES } from '../account/account-routes';
import { useSignInMethods } from '../account/sign-in-methods';
import { useAccountAction } from './account-action';
import { CodeField } from './fields';
import { GuardedPage } from './guarded-page';
import { renewUser } from './renew-user';

/** What an authenticator app needs to make codes. */
interface Setup {
  secret: string;
  uri: string | null;
}

const SECRET = [font({ textStyle: 'body', design: 'monospaced' }), textSelection(true)];

export default function TwoStepPage() {
  const { user } = useUser();
  return user && <TwoStepForm key={user.id} user={user} />;
}

function TwoStepForm({ user }: { user: UserResource }) {
  const { guard, busy, error, run, clearError } = useAccountAction<'start' | 'verify' | 'codes' | 'off'>(
    ACCOUNT_ROUTES.twoStep,
  );
  const { backupCodes: hasBackupCodes } = useSignInMethods(user);
  const code = useNativeText();
  const [setup, setSetup] = useState<Setup | null>(null);
  const [shownCodes, setShownCodes] = useState<readonly string[] | null>(null);
  const off = [disabled(busy !== null)];

  const start = () =>
    run(
      'start',
      async () => {
        const { secret, uri } = await user.createTOTP();
        if (!secret) throw new Error('No key came back');
        setSetup({ secret, uri: uri || null });
      },
      "Couldn't start the setup. Try again.",
    );
  const verify = async (typed: string) => {
    const result = await run(
      'verify',
      async () => {
        const { backupCodes } = await user.verifyTOTP({ code: typed.trim() });
        if (backupCodes?.length) setShownCodes(backupCodes);
      },
      "Couldn't verify that code. Try again.",
    );
    if (result.ok) {
      succeed();
      setSetup(null);
      renewUser(user);
    }
    code.set('');
  };
  const makeCodes = () =>
    run(
      'codes',
      async () => setShownCodes((await user.createBackupCode()).codes),
      "Couldn't make new backup codes. Try again.",
    );
  const turnOff = async () => {
    const result = await run('off', () => user.disableTOTP(), "Couldn't turn it off. Try again.");
    if (!result.ok) return;
    setShownCodes(null);
    renewUser(user);
  };
  const askToTurnOff = async () => {
    const words = "You'll sign in with your password alone.";
    if (await agreesTo('Turn off', 'Turn off two-step verification?', words)) void turnOff();
  };

  const cancelSetup = () => {
    clearError();
    code.set('');
    setSetup(null);
  };

  return (
    <GuardedPage title="Two-step verification" guard={guard} reason="to change two-step verification">
      {setup ? (
        <>
          <KeySection {...setup} />
          <Section
            footer={
              <SectionFooter error={error}>{`Enter the ${CODE_LENGTH}-digit code the app shows to finish.`}</SectionFooter>
            }
          >
            <CodeField
              text={code}
              onChange={clearError}
              onSubmit={() => void verify(code.value)}
              onComplete={(typed) => void verify(typed)}
            />
            <Button label={busy === 'verify' ? 'Verifying…' : 'Verify'} onPress={() => void verify(code.value)} modifiers={off} />
            <Button label="Cancel" onPress={cancelSetup} modifiers={off} />
          </Section>
        </>
      ) : (
        <Section
          footer={
            <SectionFooter error={error}>
              {user.totpEnabled
                ? "You're asked for a code from your authenticator app each time you sign in."
                : 'Ask for a code from an authenticator app each time you sign in.'}
            </SectionFooter>
          }
        >
          <FactRow label="Authenticator app" value={user.totpEnabled ? 'On' : 'Off'} />
          {user.totpEnabled && hasBackupCodes && (
            <Button label={busy === 'codes' ? 'Making codes…' : 'Get new backup codes'} onPress={() => void makeCodes()} modifiers={off} />
          )}
          {user.totpEnabled ? (
            <Button role="destructive" label={busy === 'off' ? 'Turning off…' : 'Turn off'} onPress={askToTurnOff} modifiers={off} />
          ) : (
            <Button label={busy === 'start' ? 'Starting…' : 'Set up authenticator app'} onPress={() => void start()} modifiers={off} />
          )}
        </Section>
      )}
      {shownCodes && <BackupCodes codes={shownCodes} />}
    </GuardedPage>
  );
}

const KeySection = ({ secret, uri }: Setup) => (
  <Section
    header={<SectionHeader>Add Korvu to your authenticator app</SectionHeader>}
    footer={<SectionFooter>Open the app with this key, or copy it in by hand.</SectionFooter>}
  >
    <Text modifiers={SECRET}>{secret}</Text>
    {uri && <Button label="Open in authenticator app" onPress={() => openAuthenticator(uri)} />}
    <Button label="Copy key" onPress={() => void copy(secret, 'Key copied')} />
  </Section>
);

const BackupCodes = ({ codes }: { codes: readonly string[] }) => (
  <Section
    header={<SectionHeader>Backup codes</SectionHeader>}
    footer={
      <SectionFooter>
        {"Each code signs you in once if you lose your authenticator. Keep them somewhere safe: they aren't shown again."}
      </SectionFooter>
    }
  >
    {codes.map((code) => (
      <Text key={code} modifiers={SECRET}>
        {code}
      </Text>
    ))}
    <Button label="Copy codes" onPress={() => void copy(codes.join('\n'), 'Backup codes copied')} />
  </Section>
);

const openAuthenticator = (uri: string) =>
  void links
    .open(uri)
    .catch(() =>
      tellFailure('No authenticator app opened', 'Copy the key and add it to your authenticator app by hand.'),
    );

async function copy(text: string, notice: string) {
  if (await writeClipboard(text)) {
    succeed();
    showAlert(notice);
  } else {
    tellFailure("Couldn't copy that", 'Press and hold the text to copy it instead.');
  }
}
