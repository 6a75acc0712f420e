import type { SignInFutureResource, SignUpFutureResource } from '@clerk/expo/types';

/**
 * What the app uses of the sign-in kit's current attempts. Their fields change in place: read them anew after each
 * call.
 */
export type SignInAttempt = Pick<
  SignInFutureResource,
  'status' | 'identifier' | 'supportedSecondFactors' | 'create' | 'password' | 'resetPasswordEmailCode' | 'mfa' | 'finalize'
>;

export type SignUpAttempt = Pick<SignUpFutureResource, 'status' | 'emailAddress' | 'create' | 'verifications' | 'finalize'>;
