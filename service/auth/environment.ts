/*
 * Describes the sign-in service to the kit: which attributes an account can have, which of them
 * serve as a first or second factor, and which outside provider may sign someone in. The attribute
 * entries are built from one set of defaults, so that an entry names just what differs. The result
 * is a constant, which the route table in handler.ts hands out unchanged for both GET and PATCH of
 * /environment.
 */
import type { AttributesJSON, EnvironmentJSON } from '@clerk/expo/types';

import type { Wire } from './wire/wire';

/**
 * The settings are spread last, so they win over the defaults. Called without them, as for
 * first_name, it gives an attribute that is enabled, optional and used for no factor.
 */
const attribute = (settings: Partial<AttributesJSON['password']> = {}): AttributesJSON['password'] => ({
  enabled: true,
  required: false,
  verifications: [],
  used_for_first_factor: false,
  first_factors: [],
  used_for_second_factor: false,
  second_factors: [],
  verify_at_sign_up: false,
  ...settings,
});

/**
 * One object shared by username, web3_wallet and passkey, so a change made to it in place would
 * show in all three.
 */
const off = attribute({ enabled: false });

/** What this sign-in service offers, as the kit asks for it first of all. */
export const environment: Wire<EnvironmentJSON> = {
  object: 'environment',
  id: 'env_local',
  auth_config: { object: 'auth_config', id: 'aconf_local', single_session_mode: true, reverification: true },
  display_config: { object: 'display_config', id: 'display_config_local', application_name: 'Korvu', instance_environment_type: 'development' },
  user_settings: {
    attributes: {
      email_address: attribute({ required: true, used_for_first_factor: true, verifications: ['email_code'], verify_at_sign_up: true }),
      password: attribute({ required: true }),
      phone_number: attribute({ used_for_second_factor: true, second_factors: ['phone_code'], verifications: ['phone_code'] }),
      authenticator_app: attribute({ used_for_second_factor: true, second_factors: ['totp'] }),
      backup_code: attribute({ used_for_second_factor: true, second_factors: ['backup_code'] }),
      first_name: attribute(),
      last_name: attribute(),
      username: off,
      web3_wallet: off,
      passkey: off,
    },
    social: { oauth_google: { enabled: true, required: false, authenticatable: true, strategy: 'oauth_google', name: 'Google' } },
    actions: { delete_self: true, create_organization: false },
  },
  organization_settings: { enabled: false },
  commerce_settings: { billing: { organization: { enabled: false, has_paid_plans: false }, user: { enabled: false, has_paid_plans: false } } },
};
