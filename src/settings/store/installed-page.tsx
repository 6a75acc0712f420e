import { InstalledList } from './installed-list';

/** What is installed, seen from the store. */
export default function InstalledPage() {
  return <InstalledList storeRow={false} />;
}
