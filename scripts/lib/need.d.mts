/**
 * Types for TypeScript callers; `needBrowser` gives a browser that has been started once.
 */
export const root: string;
export function needNode(): void;
export function needPackages(): void;
export function needBrowser(): Promise<string>;
export function isFree(port: number, host?: string): Promise<boolean>;
export function freePort(): Promise<number>;
