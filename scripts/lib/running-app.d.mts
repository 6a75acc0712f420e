/**
 * Types for TypeScript callers of the plain JavaScript module running-app.mjs.
 */
export const testBrowser: { executablePath: string; args: string[] };
export function serveApp(): Promise<{ address: string; stop(): void }>;
export const phoneScripts: { folder: string };
