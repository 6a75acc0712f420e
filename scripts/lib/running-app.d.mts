export const webExport: { folder: string; args: string[]; env: Record<string, string> };
export const browserArgs: string[];
export const testBrowser: { executablePath: string; args: string[] };
export function serveApp(): Promise<{ address: string; stop(): void }>;
