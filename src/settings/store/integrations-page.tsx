/*
 * The installed list as a page, with the row that leads to the store.
 */
import { InstalledList } from './installed-list';

export default function IntegrationsPage() {
  return <InstalledList storeRow />;
}
