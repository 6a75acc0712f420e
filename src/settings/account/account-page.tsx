import { useUser } from '@clerk/expo';
import type { UserResource } from '@clerk/expo/types';

import { useCurrentPlanId } from '@/billing/plans/native-plan-badge';
import { Button } from '@/kit/button';
import { disabled } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Section } from '@/kit/section';

import { ConfirmIdentity } from '../security/confirm-identity';
import { useDeleteAccount } from '../security/delete-account';
import { IdentityPage } from '../security/guarded-page';
import { ComesAfter } from '../comes-after';
import { AccountHeader } from './account-header';
import { NameSection } from './name-section';
import { PerksSection } from './perks-section';
import { PhotoRow } from './photo-row';
import { useProfilePhoto } from './profile-photo';
import { SignInSection } from './sign-in-section';
import { usePerks } from './use-perks';

export default function AccountPage() {
  const { user } = useUser();
  return user ? <Profile key={user.id} user={user} /> : <SettingsPage title="Profile" />;
}

function Profile({ user }: { user: UserResource }) {
  const { check, deleting, confirm, verified, cancelCheck } = useDeleteAccount();
  const photo = useProfilePhoto();
  const planId = useCurrentPlanId();
  const perks = usePerks();
  // The question who the person is takes the page's place for a while. What they have begun there waits.
  if (check) {
    return (
      <IdentityPage>
        <ConfirmIdentity level={check.level} onVerified={verified} onCancel={cancelCheck} />
      </IdentityPage>
    );
  }
  return (
    <SettingsPage title="Profile">
      <Section>
        <AccountHeader user={user} preview={photo.preview} saving={photo.saving} planId={planId} />
      </Section>
      <Section>
        <PhotoRow photo={photo} hasPhoto={user.hasImage} />
      </Section>
      <NameSection user={user} />
      <SignInSection user={user} />
      <PerksSection perks={perks} />
      <ComesAfter loaded={perks.prizes !== undefined}>
        <Section>
          <Button
            role="destructive"
            label={deleting ? 'Deleting…' : 'Delete account'}
            onPress={confirm}
            modifiers={[disabled(deleting)]}
          />
        </Section>
      </ComesAfter>
    </SettingsPage>
  );
}
