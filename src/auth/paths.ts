import type { Href } from 'expo-router';

import { FACTORS, type Challenge } from './second-factor';

export const AUTH_PATHS = {
  signIn: '/sign-in',
  signUp: '/sign-up',
  email: '/email',
  verifyEmail: '/verify-email',
  twoStep: '/two-step',
  forgotPassword: '/forgot-password',
  resetPassword: '/reset-password',
} as const;

type AuthPath = (typeof AUTH_PATHS)[keyof typeof AUTH_PATHS];

export const isAuthPath = (path: string) => Object.values<string>(AUTH_PATHS).includes(path);

export const authHref = (pathname: AuthPath, params?: Record<string, string>): Href =>
  params ? { pathname, params } : pathname;

export const challengeHref = ({ factor, destination }: Challenge) =>
  authHref(AUTH_PATHS.twoStep, destination ? { factor, destination } : { factor });

type Param = string | string[] | undefined;

/** A route parameter that is given more than once counts with its first value. */
export const first = (param: Param) => (Array.isArray(param) ? param[0] : param);

export function challengeFrom(params: { factor?: Param; destination?: Param }): Challenge | null {
  const factor = FACTORS.find((known) => known === first(params.factor));
  return factor ? { factor, destination: first(params.destination) ?? null } : null;
}
