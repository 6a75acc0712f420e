import type * as phone from './claims';

const PREFIX = 'korvu.claim.';

/** Pages without https have no locks: there each tab takes itself for the only one. */
export const claim = ((name) =>
  new Promise((resolve, reject) => {
    if (!navigator.locks) return resolve(() => {});
    navigator.locks.request(PREFIX + name, () => new Promise<void>((letGo) => resolve(letGo))).catch(reject);
  })) satisfies typeof phone.claim;

export const claimNow = ((name) =>
  new Promise((resolve, reject) => {
    if (!navigator.locks) return resolve(() => {});
    const hold = (lock: Lock | null) => (lock ? new Promise<void>((letGo) => resolve(letGo)) : resolve(null));
    navigator.locks.request(PREFIX + name, { ifAvailable: true }, hold).catch(reject);
  })) satisfies typeof phone.claimNow;
