/** What leaves the page and comes back begins at its top again. Gives what scrolls it to where it was. */
export function keepScrolled(page: Element): () => void {
  const scrolled = [...page.querySelectorAll('*')].flatMap((view) => {
    const { scrollTop: top, scrollLeft: left } = view;
    return top !== 0 || left !== 0 ? [{ view, top, left }] : [];
  });
  return () => {
    for (const { view, top, left } of scrolled) [view.scrollTop, view.scrollLeft] = [top, left];
  };
}
