/** Browsers read every encoding themselves. */
export const codePageUnits: typeof import('./code-pages').codePageUnits = () => undefined;
