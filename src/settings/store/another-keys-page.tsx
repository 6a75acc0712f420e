/*
 * The keys page in its form for one more account, with the page's param as the entry id.
 */
import { ListingKeysPage } from './keys-form';

export default function AnotherKeysPage({ param }: { param: string | null }) {
  return <ListingKeysPage another entryId={param} />;
}
