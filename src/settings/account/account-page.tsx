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
import { AccountHeader } from './account-header';
import { NameSection } from './name-section';
import { PerksSection } from './perks-section';
import { PhotoRow } from './photo-row';
import { useProfilePhoto } from './profile-photo';
import { SignInSection } from './sign-in-section';

export default function AccountPage() {
  const { user } = useUser();
  // It stands over the profile: the question who the person is takes the profile's place.
  const deletion = useDeleteAccount();
  if (!user) return <SettingsPage title="Profile" />;
  if (deletion.check) {
    return (
      <IdentityPage>
        <ConfirmIdentity level={deletion.check.level} onVerified={deletion.verified} onCancel={deletion.cancelCheck} />
      </IdentityPage>
    );
  }
  return <Profile key={user.id} user={user} deleting={deletion.deleting} onDelete={deletion.confirm} />;
}

function Profile({ user, deleting, onDelete }: { user: UserResource; deleting: boolean; onDelete: () => void }) {
  const photo = useProfilePhoto();
  const planId = useCurrentPlanId();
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
      <PerksSection />
      <Section>
        <Button
          role="destructive"
          label={deleting ? 'Deleting…' : 'Delete account'}
          onPress={onDelete}
          modifiers={[disabled(deleting)]}
        />
      </Section>
    </SettingsPage>
  );
}
