import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';

import { toComputers } from './computer';
import { devicesApi } from './devices-api';

/** Whether the person still has this computer, as far as is known: while the list of computers loads, they do. */
export function isStillLinked(client: Pick<ConvexReactClient, 'watchQuery'>, deviceId: string): boolean {
  const devices = heldAnswer(client, devicesApi.devices.list, {});
  return devices === undefined || toComputers(devices).some(({ id }) => id === deviceId);
}
