import { addressOf } from '@/foundation/web-address';

/** The web pages that a reply cites or read, and the sites that their icons stand for. */

interface SourceItem {
  url: string;
}

const withoutWww = (host: string) => host.replace(/^www\./, '');

/** The site of an address. A text that is no absolute address stands for itself. */
export function hostOf(url: string): string {
  const host = addressOf(url)?.hostname;
  return host ? withoutWww(host) : url;
}

/** The distinct sites of a step's sources, in the order first met. */
export const hostsOf = (items: readonly SourceItem[]) => [...new Set(items.map((item) => hostOf(item.url)))];

/** Names that only some networks know; a public icon service should not hear of them. */
const PRIVATE_DOMAIN = /\.(localhost|local|internal|lan|home|test|invalid|onion)$/;

/** The site whose icon stands before a link, or nothing for links that get none. */
export function faviconHost(href: string): string | null {
  const address = /^https?:\/\//i.test(href) ? addressOf(href) : null;
  if (!address || address.username || address.password) return null;
  const host = withoutWww(address.hostname.toLowerCase()).replace(/\.$/, '');
  const isPublicName = host.includes('.') && !host.includes(':') && !/^[\d.]+$/.test(host) && !PRIVATE_DOMAIN.test(host);
  return isPublicName ? host : null;
}

interface StepPhase<Item> {
  kind: string;
  query?: string;
  items?: readonly Item[];
}

export interface StepSources<Item> {
  title: 'Sources' | 'Pages';
  /** What was searched for. */
  query?: string;
  items: readonly Item[];
}

/** The pages that a search or fetch step of a reply used. */
export function stepSources<Item extends SourceItem>({ kind, query, items }: StepPhase<Item>): StepSources<Item> | null {
  if (!items?.length) return null;
  if (kind === 'search') return { title: 'Sources', query, items };
  return kind === 'fetch' ? { title: 'Pages', items } : null;
}
