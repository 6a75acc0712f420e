export const DEVICE_ROUTES = {
  /** With the id of the computer. */
  computer: 'devices/computer',
} as const;
