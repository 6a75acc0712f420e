import { useAuth } from '@clerk/expo';
import { ConvexProviderWithClerk } from 'convex/react-clerk';
import { useEffect, type ReactNode } from 'react';

import { clientOf, retireFormerClients } from './person-client';
import { useSharedTokenAuth } from './shared-token-auth';

const SHARED_TOKEN = { useAuth: useSharedTokenAuth };

/** Connects the app with the backend, as the person who is signed in. */
export function BackendProvider({ children }: { children: ReactNode }) {
  const { isLoaded, userId = null } = useAuth();
  const client = clientOf(isLoaded ? userId : undefined);
  // The provider has let go of the former one by then.
  useEffect(retireFormerClients, [client]);

  return (
    <ConvexProviderWithClerk client={client} {...SHARED_TOKEN}>
      {children}
    </ConvexProviderWithClerk>
  );
}
