/*
 * Hands the page's param, null included, to the keys form as its entry id.
 */
import { ListingKeysPage } from './keys-form';

export default function KeysPage({ param }: { param: string | null }) {
  return <ListingKeysPage entryId={param} />;
}
