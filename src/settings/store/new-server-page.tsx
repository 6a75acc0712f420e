/*
 * Opens an empty server form with the person's own servers as the names already taken; until that
 * list is ready, none count as taken.
 */
import { INTEGRATION_ROUTES } from './integration-routes';
import { ServerForm } from './server-form';
import { useOwnServers, type OwnServer } from './use-own-items';

const NONE: readonly OwnServer[] = [];

export default function NewServerPage() {
  const list = useOwnServers();
  return <ServerForm server={null} servers={list.status === 'ready' ? list.servers : NONE} route={INTEGRATION_ROUTES.newServer} />;
}
