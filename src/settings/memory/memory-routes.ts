export const MEMORY_ROUTES = {
  add: 'memory/add',
  /** With the id of the memory. */
  edit: 'memory/edit',
  sources: 'memory/sources',
} as const;
