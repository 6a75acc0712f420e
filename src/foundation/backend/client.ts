import { ConvexReactClient } from 'convex/react';

/** The app makes one. Its warning about unsaved changes needs a browser window, which a phone doesn't have. */
export const createConvexClient = (url: string) => new ConvexReactClient(url, { unsavedChangesWarning: false });
