
/** The animation of a view that leaves is played by a copy, which bears this mark. */
const isLeaving = (node: Node): node is HTMLElement => 'isDummy' in node;

export const keepLeavingAside = () => {
  const changes = new MutationObserver((list) => {
    for (const { addedNodes } of list) {
      for (const node of addedNodes) {
        if (!isLeaving(node)) continue;
        node.inert = true;
        node.ariaHidden = 'true';
      }
    }
  });
  changes.observe(document.documentElement, { childList: true, subtree: true });
};
