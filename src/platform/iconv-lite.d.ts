/** The characters of each code page, or the name of another that is the same. */
declare module 'iconv-lite/encodings/sbcs-data-generated' {
  const pages: Record<string, string | { chars: string } | undefined>;
  export default pages;
}
