import { routeOf } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';

import { ItemGate } from '../item-gate';
import { INTEGRATION_ROUTES } from './integration-routes';
import { ServerForm } from './server-form';
import { useOwnServers, type OwnServer } from './use-own-items';

const NONE: readonly OwnServer[] = [];

export default function ServerPage({ param }: { param: string | null }) {
  const list = useOwnServers();
  const { path } = useSettingsNav();
  const route = routeOf(INTEGRATION_ROUTES.server, param);
  const servers = list.status === 'ready' ? list.servers : NONE;
  return (
    <ItemGate
      title="MCP server"
      status={list.status}
      message={list.status === 'failed' ? list.message : undefined}
      item={servers.find(({ id }) => id === param) ?? null}
      onTop={path.at(-1) === route}
      gone="This server has been removed"
    >
      {(server) => <ServerForm server={server} servers={servers} route={route} />}
    </ItemGate>
  );
}
