import { addressOf } from '@/foundation/web-address';

import { MAX_SERVER_URL } from './limits';

const NOT_WHOLE = 'Enter a full URL starting with https://';
const LOCAL = "Local and private addresses aren't supported.";

/** Signs that are left out when a name is looked up, such as soft hyphens. */
const UNSEEN = /[\u00ad\u034f\u180b-\u180f\u200b-\u200f\u2060-\u2064\ufe00-\ufe0f\ufeff]/g;

/** The host as it is looked up. Browsers fold wide letters and drop unseen signs by themselves; phones don't. */
function hostOf(hostname: string): string {
  const folded = hostname.normalize('NFKC').replace(UNSEEN, '').toLowerCase();
  return (folded === hostname ? hostname : (addressOf(`https://${folded}`)?.hostname ?? '')).replace(/\.+$/, '');
}

const LOCAL_NAME = /^localhost$|\.(?:localhost|local|internal)$/;
const FOUR_NUMBERS = /^(\d{1,3})\.(\d{1,3})\.(\d{1,3})\.(\d{1,3})$/;

function isPrivateIPv4(host: string): boolean {
  const numbers = FOUR_NUMBERS.exec(host)?.slice(1).map(Number);
  if (!numbers) return false;
  const [a = 0, b = 0] = numbers;
  return (
    numbers.some((part) => part > 255) ||
    a === 0 ||
    a === 10 ||
    a === 127 ||
    (a === 169 && b === 254) ||
    (a === 172 && b >= 16 && b <= 31) ||
    (a === 192 && b === 168) ||
    (a === 100 && b >= 64 && b <= 127)
  );
}

/** Link-local, site-local and unique local. */
const PRIVATE_IPV6 = /^(?:fe[89a-f][\da-f]:|f[cd])/;
/** An IPv4 address written as an IPv6 one, whose last two groups hold it. */
const EMBEDDED_IPV4 = /^(?:::(?:ffff:(?:0:)?)?|64:ff9b::)([\da-f]{1,4}):([\da-f]{1,4})$/;

function isPrivateIPv6(address: string): boolean {
  if (address === '::' || address === '::1' || PRIVATE_IPV6.test(address)) return true;
  const groups = EMBEDDED_IPV4.exec(address)?.slice(1).map((group) => Number.parseInt(group, 16));
  return groups !== undefined && isPrivateIPv4(groups.flatMap((group) => [group >> 8, group & 255]).join('.'));
}

/** What is wrong with the address of a server, or null. The service can't reach what only the person's network knows. */
export function serverUrlError(url: string): string | null {
  if (url.length > MAX_SERVER_URL) return 'That URL is too long.';
  const address = addressOf(url);
  if (address?.protocol !== 'https:' || !address.hostname) return NOT_WHOLE;
  const host = hostOf(address.hostname);
  if (!host || LOCAL_NAME.test(host) || isPrivateIPv4(host)) return LOCAL;
  return host.startsWith('[') && isPrivateIPv6(host.slice(1, -1)) ? LOCAL : null;
}
