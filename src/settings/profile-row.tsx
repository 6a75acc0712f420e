import type { UserResource } from '@clerk/expo/types';

import { NativePlanBadge } from '@/billing/plans/native-plan-badge';
import { font, lineLimit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { HStack, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { Face } from './account/account-header';
import { displayNameOf, emailOf, titleOf } from './account/person';
import { useAvatarFile } from './account/profile-picture';

interface ProfileRowProps {
  user: UserResource;
  /** The plan's name, once it is known. */
  plan?: string;
  planId: string | null;
}

const NAME = [lineLimit(1)];
const NOTE = [font({ textStyle: 'subheadline' }), QUIET, lineLimit(1)];

/** Who is signed in, in one line of the settings. */
export function ProfileRow({ user, plan, planId }: ProfileRowProps) {
  const picture = useAvatarFile();
  const note = [displayNameOf(user) && emailOf(user), plan].filter(Boolean).join(' · ');
  return (
    <HStack spacing={12}>
      <Face user={user} picture={picture} size={44} fontSize={16} />
      <VStack alignment="leading" spacing={2}>
        <HStack spacing={6}>
          <Text modifiers={NAME}>{titleOf(user)}</Text>
          <NativePlanBadge planId={planId} height={13} />
        </HStack>
        {note !== '' && <Text modifiers={NOTE}>{note}</Text>}
      </VStack>
    </HStack>
  );
}
