/**
 * Runs in the page before the app. Counts the rows of the open transcript, and those that are drawn, from what React
 * tells its developer tools. The bundle keeps no names of components, so a row is known by its props.
 */
export function watchRows() {
  const PERFORMED_WORK = 1;
  const roots = new Set();
  const isRow = ({ memoizedProps: props }) => typeof props === 'object' && props !== null && 'leadFor' in props && 'row' in props;

  const visit = (fiber, take, enters = () => true) => {
    if (isRow(fiber)) return take(fiber);
    if (enters(fiber)) for (let child = fiber.child; child; child = child.sibling) visit(child, take, enters);
  };
  const rows = () => {
    const all = [];
    for (const { current } of roots) visit(current, (fiber) => all.push(fiber.memoizedProps.row));
    return all;
  };

  window.transcript = {
    /** The keys of the rows drawn so far. */
    drawn: [],
    rowCount: () => rows().length,
    lastRow: () => rows().at(-1)?.message.id,
  };
  window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
    supportsFiber: true,
    renderers: new Map(),
    inject: () => 1,
    checkDCE() {},
    onCommitFiberUnmount() {},
    onPostCommitFiberRoot() {},
    onScheduleFiberRoot() {},
    onCommitFiberRoot(_, root) {
      roots.add(root);
      const hasChanged = (fiber) => fiber.child !== fiber.alternate?.child;
      const note = (fiber) => fiber.flags & PERFORMED_WORK && window.transcript.drawn.push(fiber.memoizedProps.row.key);
      visit(root.current, note, hasChanged);
    },
  };
}
