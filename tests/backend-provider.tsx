import { ConvexProviderWithAuth, type ConvexReactClient } from 'convex/react';
import type { PropsWithChildren } from 'react';

import { makeToken } from '../service/backend/testing';

const session = {
  isLoading: false,
  isAuthenticated: true,
  fetchAccessToken: async () => makeToken('ana'),
};
const useSession = () => session;

/** What the app's hooks need around them to reach a test backend, signed in as "ana". */
export const withBackend = (client: ConvexReactClient) =>
  function BackendProvider({ children }: PropsWithChildren) {
    return (
      <ConvexProviderWithAuth client={client} useAuth={useSession}>
        {children}
      </ConvexProviderWithAuth>
    );
  };
