export const webExport: { args: string[]; env: Record<string, string> };
export const browserArgs: string[];
export function serveApp(): Promise<{ address: string; stop(): void }>;
