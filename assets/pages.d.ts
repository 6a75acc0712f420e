/** A bundled page imports as an asset, to be read with `readBundledPage`. */
declare module '*.html' {
  const page: number;
  export default page;
}
