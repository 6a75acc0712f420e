/** Turns the source of a component into a script: elements become calls, types go, imports become calls of `require`. */
export async function loadSourceTransformer(): Promise<(source: string) => string> {
  const { transform } = await import('sucrase');
  return (source) =>
    transform(source, { transforms: ['jsx', 'typescript', 'imports'], jsxRuntime: 'automatic', production: true }).code;
}
