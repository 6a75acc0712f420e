/** The highlighter, which is timed beside the app's own, comes without types. */
declare module 'prismjs' {
  const Prism: { languages: Record<string, object>; tokenize(code: string, grammar: object): unknown[] };
  export default Prism;
}
declare module 'prismjs/components/prism-typescript';
