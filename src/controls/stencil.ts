/** Makes a logo paint in the current colour alone. What a logo leaves unpainted stays so. */
export const stencilOf = (svg: string): string =>
  svg
    .replace(/(?<![\w-])(fill|stroke)="(?!none|currentColor|transparent)[^"]*"/gi, '$1="currentColor"')
    .replace(/(?<![\w-])(fill|stroke)\s*:(?!\s*(?:none|currentColor|transparent))[^;"'}<]*/gi, '$1:currentColor')
    // The renderer doesn't read these.
    .replace(/(?<![\d.])\.(\d+%)/g, '0.$1')
    .replace(/<svg\b[^>]*>/i, (tag) => (/\sfill=/.test(tag) ? tag : `${tag.slice(0, 4)} fill="currentColor"${tag.slice(4)}`));
