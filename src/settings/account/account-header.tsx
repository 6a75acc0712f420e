import type { UserResource } from '@clerk/expo/types';
import { useState } from 'react';

import { NativePlanBadge } from '@/billing/plans/native-plan-badge';
import { useColors } from '@/foundation/theme/theme';
import { background, clipShape, font, foregroundStyle, frame, lineLimit, opacity, padding, resizable, shapes } from '@/kit/modifiers';
import { Image } from '@/kit/image';
import { BARE_ROW, QUIET } from '@/kit/rows/bare-row';
import { HStack, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { displayNameOf, emailOf, initialsOf, titleOf } from './person';
import { useAvatarFile } from './profile-picture';

interface FaceProps {
  user: UserResource;
  /** The address of a picture. */
  picture: string | null;
  /** Across, in points. */
  size: number;
  fontSize: number;
  faded?: boolean;
}

/** The person's photo, or their initials while none can be drawn, in a circle. */
export function Face({ user, picture, size, fontSize, faded = false }: FaceProps) {
  const { foregroundSoft, secondary } = useColors();
  const circle = frame({ width: size, height: size });
  const [broken, setBroken] = useState<string | null>(null);
  if (picture && picture !== broken) {
    const look = [resizable(), circle, clipShape('circle'), opacity(faded ? 0.5 : 1)];
    return <Image uiImage={picture} onError={() => setBroken(picture)} modifiers={look} />;
  }
  return (
    <Text
      modifiers={[
        font({ size: fontSize, weight: 'semibold' }),
        foregroundStyle(foregroundSoft),
        lineLimit(1),
        circle,
        background(secondary, shapes.circle()),
      ]}
    >
      {initialsOf(user) || '?'}
    </Text>
  );
}

const WIDE = [...BARE_ROW, padding({ horizontal: 16 }), frame({ maxWidth: Infinity })];
const TITLE = [font({ textStyle: 'title2', weight: 'semibold' }), lineLimit(1)];
const ADDRESS = [font({ textStyle: 'subheadline' }), QUIET, lineLimit(1)];

interface AccountHeaderProps {
  user: UserResource;
  /** Stands in for the photo; null for none at all. */
  preview: string | null | undefined;
  saving: boolean;
  planId: string | null;
}

/** Who is signed in. */
export function AccountHeader({ user, preview, saving, planId }: AccountHeaderProps) {
  const photo = useAvatarFile();
  return (
    <VStack spacing={12} modifiers={WIDE}>
      <Face user={user} picture={preview === undefined ? photo : preview} size={88} fontSize={34} faded={saving} />
      <VStack spacing={2}>
        <HStack spacing={8}>
          <Text modifiers={TITLE}>{titleOf(user)}</Text>
          <NativePlanBadge planId={planId} height={16} />
        </HStack>
        {displayNameOf(user) && <Text modifiers={ADDRESS}>{emailOf(user)}</Text>}
      </VStack>
    </VStack>
  );
}
