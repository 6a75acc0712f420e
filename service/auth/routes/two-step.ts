/*
 * Turns an authenticator app on and off for the signed-in account and hands out backup codes.
 * setUp puts an unproven authenticator on the account and gives out its key; verify then sets the
 * check from which authenticatorJson reports it as verified.
 */
import { randomBytes } from 'node:crypto';

import type { BackupCodeJSON, TOTPJSON } from '@clerk/expo/types';

import { isVerified, primaryEmail, type Authenticator } from '../accounts';
import { answer, deleted, field, type Call } from '../call';
import { currentAccount, provenAccount } from '../caller';
import { BACKUP_CODES, enterCode } from '../codes';
import { newId } from '../ids';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import type { Wire } from '../wire/wire';

/**
 * The base32 alphabet of 32 letters. As 256 is a multiple of 32, the remainder favours no letter;
 * a byte of 37 gives index 5, the letter F.
 */
const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';

/** A key in the letters that authenticator apps take. */
const newSecret = () => Array.from(randomBytes(32), (byte) => LETTERS[byte % LETTERS.length]).join('');

const authenticatorJson = (authenticator: Authenticator): Wire<TOTPJSON> => ({
  object: 'totp',
  id: authenticator.id,
  verified: isVerified(authenticator),
});

function setUp(call: Call) {
  const account = provenAccount(call);
  const secret = newSecret();
  // Takes the place of an earlier authenticator, and has no check until verify succeeds.
  const authenticator: Authenticator = { id: newId('totp'), check: null };
  account.authenticator = authenticator;
  // The label is encoded whole, so its colon and the @ of the address become %3A and %40.
  const uri = `otpauth://totp/${encodeURIComponent(`Korvu:${primaryEmail(account)}`)}?issuer=Korvu&secret=${secret}`;
  return answer(call, { ...authenticatorJson(authenticator), secret, uri });
}

function verify(call: Call) {
  const { authenticator } = currentAccount(call);
  if (!authenticator) throw new Refusal('resource_not_found');
  // Authenticator codes are not sent, so there is no earlier check to pass in.
  authenticator.check = enterCode(null, 'totp', field(call, 'code'));
  return answer(call, { ...authenticatorJson(authenticator), backup_codes: BACKUP_CODES });
}

function turnOff(call: Call) {
  const account = provenAccount(call);
  const id = account.authenticator?.id ?? '';
  account.authenticator = null;
  return deleted(call, 'totp', id);
}

function newBackupCodes(call: Call) {
  provenAccount(call);
  return answer(call, { object: 'backup_code', id: newId('bkup'), codes: BACKUP_CODES } satisfies Wire<BackupCodeJSON>);
}

export const twoStepRoutes: Routes = {
  'POST /me/totp': setUp,
  'POST /me/totp/attempt_verification': verify,
  'DELETE /me/totp': turnOff,
  'POST /me/backup_codes': newBackupCodes,
};
