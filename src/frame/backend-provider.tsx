import { useAuth } from '@clerk/expo';
import { ConvexProviderWithClerk } from 'convex/react-clerk';
import { useEffect, useRef, useState, type ReactNode } from 'react';

import { createConvexClient, retireConvexClient } from '@/foundation/backend/client';
import { convexUrl } from '@/foundation/build-settings';

import { useSharedTokenAuth } from './shared-token-auth';

const SHARED_TOKEN = { useAuth: useSharedTokenAuth };

/**
 * Connects the app with the backend. Each person gets a client of their own: what one of them had still to send would
 * otherwise leave in the name of the next.
 */
export function BackendProvider({ children }: { children: ReactNode }) {
  const { isLoaded, userId = null } = useAuth();
  const [held, setHeld] = useState(() => ({ client: createConvexClient(convexUrl), userId }));
  if (isLoaded && held.userId !== userId) {
    setHeld({ client: held.userId ? createConvexClient(convexUrl) : held.client, userId });
  }

  const { client } = held;
  const last = useRef(client);
  useEffect(() => {
    if (last.current === client) return;
    retireConvexClient(last.current);
    last.current = client;
  }, [client]);

  return (
    <ConvexProviderWithClerk client={client} {...SHARED_TOKEN}>
      {children}
    </ConvexProviderWithClerk>
  );
}
