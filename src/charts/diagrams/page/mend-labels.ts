import { decode, luminanceOf } from '@/foundation/look/linear-color';

import type { DiagramLook } from '../look';
import { drawnWords } from './label-signs';

/** Words with less of it are hard to read. */
const LEAST_CONTRAST = 3;

/** How light an element is drawn; null for one that isn't filled. */
function lightOf(element: Element | null): number | null {
  const [red, green, blue, alpha = 1] = (element && getComputedStyle(element).fill.match(/^rgba?\((.*)\)$/)?.[1]?.split(',').map(Number)) ?? [];
  if (red === undefined || green === undefined || blue === undefined || alpha < 0.5) return null;
  return luminanceOf([decode(red / 255), decode(green / 255), decode(blue / 255)]);
}

const contrast = (one: number, other: number) => (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);

/** What the diagram itself marks in sequences. The words lie over it, and not within. */
function markedGround(svg: SVGElement, text: SVGElement): Element | null {
  const at = (element: Element, name: string) => Number(element.getAttribute(name));
  const isWithin = (area: Element, [start, length]: readonly [string, string]) =>
    at(text, start) >= at(area, start) && at(text, start) <= at(area, start) + at(area, length);
  const areas = [...svg.querySelectorAll('rect.rect')];
  return areas.findLast((area) => isWithin(area, ['x', 'width']) && isWithin(area, ['y', 'height'])) ?? null;
}

/** Words in the colours of the page can't be read on every colour that a diagram gives to its parts. */
function mendInks(svg: SVGElement, { ground, variables }: DiagramLook) {
  const inks = [String(variables.textColor), ground];
  const [dark, light] = variables.darkMode ? inks.reverse() : inks;
  const mend = (words: SVGElement[], below: Element | null) => {
    const fill = lightOf(below);
    const ink = lightOf(words.at(-1) ?? null);
    if (fill === null || ink === null || contrast(fill, ink) >= LEAST_CONTRAST) return;
    const better = contrast(fill, 0) > contrast(fill, 1) ? dark : light;
    for (const word of words) word.style.setProperty('fill', better!, 'important');
  };
  for (const node of svg.querySelectorAll('.node, .cluster')) {
    mend([...node.querySelectorAll<SVGElement>('text, tspan')], node.querySelector('rect, circle, ellipse, polygon, path'));
  }
  for (const text of svg.querySelectorAll<SVGElement>('.messageText, .loopText, text.text')) {
    mend([text, ...text.querySelectorAll('tspan')], markedGround(svg, text));
  }
}

/** Puts right what the engine does to words. Only on `stage` do styles take effect. */
export function mendLabels(svg: SVGElement, stage: HTMLElement, look: DiagramLook) {
  const texts = document.createTreeWalker(svg, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    if (text.parentElement?.localName !== 'style') text.data = drawnWords(text.data);
  }
  // Their words begin where they should have their middle.
  for (const label of svg.querySelectorAll('.mindmap-node > .label')) {
    label.setAttribute('text-anchor', 'middle');
    label.setAttribute('transform', (label.getAttribute('transform') ?? '').replace(/\([^,]+,/, '(0,'));
  }

  stage.append(svg);
  mendInks(svg, look);
  svg.remove();
}
