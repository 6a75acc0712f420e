import type { reloadScript as phone } from './reload';

export const reloadScript = (async () => location.reload()) satisfies typeof phone;
