import type { UserResource } from '@clerk/expo/types';

import { lettersOf } from '@/foundation/letters';

type Person = Pick<UserResource, 'firstName' | 'lastName' | 'fullName' | 'username'> & {
  primaryEmailAddress: { emailAddress: string } | null;
};

export const emailOf = ({ primaryEmailAddress }: Person) => primaryEmailAddress?.emailAddress ?? null;

export const displayNameOf = ({ fullName, username }: Person): string | null =>
  fullName?.trim() || username?.trim() || null;

export const titleOf = (person: Person) => displayNameOf(person) ?? emailOf(person) ?? 'Your account';

const initial = (text: string | null | undefined) => lettersOf(text?.trim() ?? '')[0]?.toLocaleUpperCase() ?? '';

/** One or two capital letters; empty when nothing is known of the person. */
export const initialsOf = (person: Person): string =>
  initial(person.firstName) + initial(person.lastName) || initial(person.username) || initial(emailOf(person));
