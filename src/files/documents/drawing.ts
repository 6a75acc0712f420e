import { useEffect, useMemo, useState } from 'react';
import { parse, Rect, type JsxAST, type Middleware, type XmlAST } from 'react-native-svg';

import { svgPicture } from '@/platform/svg-picture';
import { decodeEntities } from '@/readers/xml';

/** The parts of a drawing, or the address of a picture of it. */
export type Drawing = JsxAST | string;

const PICTURES = ['image', 'feImage'];
const DATA = /^\s*data:/i;
const LENGTH = /^\s*(\d*\.?\d+)(?:px)?\s*$/i;

function sideOf(value: unknown): number | null {
  const side = typeof value === 'string' ? Number(LENGTH.exec(value)?.[1] ?? 0) : value;
  return typeof side === 'number' && side > 0 ? side : null;
}

const isFetched = ({ tag, props }: XmlAST) => {
  const link = props.href ?? props.xlinkHref;
  return PICTURES.includes(tag) && !(typeof link === 'string' && DATA.test(link));
};

function tidy(element: XmlAST) {
  const { props } = element;
  for (const [name, value] of Object.entries(props)) if (typeof value === 'string') props[name] = decodeEntities(value);
  element.children = element.children
    .map((child) => (typeof child === 'string' ? decodeEntities(child) : tidy(child)))
    .filter((child) => typeof child === 'string' || !isFetched(child));
  return element;
}

/** Most are drawn for white paper. It is only as large as the drawing itself, and of the colour that this asks for. */
function paperOf({ props }: XmlAST): XmlAST {
  const [x = 0, y = 0, width = '100%', height = '100%'] = String(props.viewBox ?? '').match(/[^\s,]+/g) ?? [];
  const { background, backgroundColor = background ?? 'white' } = (props.style ?? {}) as Record<string, string | undefined>;
  const paper = { x, y, width, height, fill: backgroundColor, stroke: 'none' };
  return { tag: 'rect', Tag: Rect as XmlAST['Tag'], props: paper as XmlAST['props'], parent: null, children: [] };
}

/**
 * Writes out references, keeps a drawing from loading anything from elsewhere, lets it fill its box, and lays paper beneath it.
 * Changes it in place.
 */
export function tidyDrawing(root: XmlAST): XmlAST {
  tidy(root);
  const width = sideOf(root.props.width);
  const height = sideOf(root.props.height);
  if (!root.props.viewBox && width && height) root.props.viewBox = `0 0 ${width} ${height}`;
  root.children.unshift(paperOf(root));
  return root;
}

const HAS_STYLES = /<style[\s>]/i;

/** Reads style sheets into the elements' own styles. It is large and seldom needed. */
let inlineStyles: Middleware | null = null;

function draw(text: string): Drawing | null {
  if (svgPicture) return svgPicture(text);
  try {
    const drawing = parse(text, (root) => tidyDrawing(HAS_STYLES.test(text) && inlineStyles ? inlineStyles(root) : root));
    return drawing?.tag === 'svg' ? drawing : null;
  } catch {
    return null;
  }
}

const loadStyles = () =>
  import('react-native-svg/css').then(
    (css) => void (inlineStyles = css.inlineStyles),
    () => {
      // Without its style sheet it is still a drawing.
    },
  );

/** The drawing that an SVG text holds, null when there is none. Undefined for the moment that it takes to get ready. */
export function useSvgDrawing(text: string | null): Drawing | null | undefined {
  const [isReady, setReady] = useState(inlineStyles !== null);
  const waits = !svgPicture && !isReady && text !== null && HAS_STYLES.test(text);
  useEffect(() => {
    if (!waits) return;
    let isWanted = true;
    void loadStyles().then(() => isWanted && setReady(true));
    return () => {
      isWanted = false;
    };
  }, [waits]);
  return useMemo(() => (text === null ? null : waits ? undefined : draw(text)), [text, waits]);
}
