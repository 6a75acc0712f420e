import type { svgPicture as phone } from './svg-picture';

/**
 * A drawing within the page would share its names and colours with all others there. A picture of its own loads nothing, runs
 * nothing, and is drawn as the browser can.
 */
export const svgPicture: typeof phone = (text) => {
  // As in a page, where names of other kinds needn't be declared.
  const root = new DOMParser().parseFromString(text, 'text/html').body.firstElementChild;
  if (!(root instanceof SVGSVGElement)) return null;
  const [width, height] = ['width', 'height'].map((side) => parseFloat(root.getAttribute(side) ?? ''));
  if (!root.hasAttribute('viewBox') && width && height) root.setAttribute('viewBox', `0 0 ${width} ${height}`);
  // Most are drawn for white paper. Any ground of its own goes before it, and some are made for a dark one as well.
  const paper = document.createElementNS(root.namespaceURI, 'style');
  if (!text.includes('prefers-color-scheme')) paper.textContent = ':where(:root) { background: white; }';
  root.prepend(paper);
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(new XMLSerializer().serializeToString(root))}`;
};
