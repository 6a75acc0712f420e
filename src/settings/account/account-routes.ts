/** The pages about signing in, under the profile. */
export const ACCOUNT_ROUTES = {
  emails: 'account/emails',
  password: 'account/password',
  twoStep: 'account/two-step',
  connections: 'account/connections',
  devices: 'account/devices',
} as const;
