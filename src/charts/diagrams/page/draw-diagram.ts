import './can-parse';

import mermaid from 'mermaid';

import { oneByOne } from '@/foundation/one-by-one';

import type { Drawing } from '../drawing';
import type { DiagramLook } from '../look';
import { withSafeLabels } from './label-signs';
import { mendLabels } from './mend-labels';
import { asMeant, withoutSlips } from './mend-slips';
import { bareStyles, mayFetch } from './bare-styles';
import { safeSource } from './safe-source';

/** The source is no valid diagram. */
export class SyntaxFault extends Error {}

/** The engine draws a notice instead of a longer one. */
const LONGEST = 50_000;

/** What a diagram may not set for itself, besides what the engine keeps from it anyway. */
const OURS = ['htmlLabels', 'theme', 'themeCSS', 'themeVariables', 'fontFamily', 'altFontFamily'];
const OUR_FONTS = ['actor', 'note', 'message', 'task', 'person', 'system', 'container', 'component', 'boundary'];

/** The engine has one set of settings for all that it draws. */
const inTurn = oneByOne();
let count = 0;

export const drawDiagram = (source: string, look: DiagramLook): Promise<Drawing> =>
  inTurn(async () => {
    if (source.length > LONGEST) throw new Error('The diagram is too long.');
    setUp(look);
    const safely = (written: string) => safeSource(withSafeLabels(written), parse);
    const meant = asMeant(source);
    const text = await safely(meant).catch((error: unknown) => {
      if (error instanceof SyntaxFault) return safely(withoutSlips(meant));
      throw error;
    });
    const stage = makeStage();
    try {
      const { svg } = await mermaid.render(`diagram-${++count}`, text, stage);
      return { ...clean(svg, (drawing) => mendLabels(drawing, stage, look)), lookId: look.id, ground: look.ground };
    } finally {
      stage.remove();
    }
  });

function setUp({ variables }: DiagramLook) {
  const fontFamily = String(variables.fontFamily);
  mermaid.initialize({
    startOnLoad: false,
    securityLevel: 'strict',
    suppressErrorRendering: true,
    // Labels of HTML could fetch pictures, and no poster can be made of them everywhere.
    htmlLabels: false,
    flowchart: { htmlLabels: false },
    maxTextSize: LONGEST,
    theme: 'base',
    themeVariables: variables,
    fontFamily,
    secure: [
      ...['secure', 'securityLevel', 'startOnLoad', 'maxTextSize', 'suppressErrorRendering', 'maxEdges'],
      ...OURS,
      ...OUR_FONTS.map((name) => `${name}FontFamily`),
    ],
  });
}

async function parse(text: string) {
  try {
    const { config } = await mermaid.parse(text);
    const { db } = await mermaid.mermaidAPI.getDiagramFromText(text);
    return { db, config };
  } catch (error) {
    throw new SyntaxFault(String(error));
  }
}

/** Where the engine measures its texts: laid out, and never seen. */
function makeStage() {
  const stage = document.createElement('div');
  stage.setAttribute('aria-hidden', 'true');
  stage.style.cssText = 'position: fixed; top: 0; left: 0; width: 800px; visibility: hidden; pointer-events: none';
  document.body.append(stage);
  return stage;
}

/** The drawing in its natural size, as well-formed XML, without links and pictures from elsewhere. */
function clean(text: string, mend: (svg: SVGElement) => void): Pick<Drawing, 'svg' | 'width' | 'height'> {
  const template = document.createElement('template');
  template.innerHTML = text;
  const svg = template.content.querySelector('svg');
  const [, , width = 0, height = 0] = (svg?.getAttribute('viewBox') ?? '').split(/[\s,]+/).map(Number);
  if (!svg || !(width > 0 && height > 0)) throw new Error('The drawing is empty.');

  mend(svg);
  svg.removeAttribute('style');
  svg.setAttribute('width', String(width));
  svg.setAttribute('height', String(height));
  for (const element of svg.querySelectorAll('*')) {
    for (const { name, value } of [...element.attributes]) {
      const isLink = /^(xlink:)?href$/.test(name) && !/^(#|data:image\/)/.test(value);
      if (isLink || name === 'target') element.removeAttribute(name);
      // The engine writes some signs only into the finished drawing.
      else if (mayFetch(value)) element.setAttribute(name, bareStyles(value));
    }
    if (element.localName === 'style') element.textContent = bareStyles(element.textContent);
  }
  return { svg: new XMLSerializer().serializeToString(svg), width, height };
}
