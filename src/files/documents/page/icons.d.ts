/** The page's script holds its icons as text. */
declare module '@tabler/icons/*.svg' {
  const svg: string;
  export default svg;
}
