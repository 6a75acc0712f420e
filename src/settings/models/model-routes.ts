export const MODEL_ROUTES = {
  pinned: 'models/pinned',
  /** With the id of the provider. */
  subscription: 'models/subscription',
} as const;
