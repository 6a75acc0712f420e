interface Rule {
  tag?: string;
  id?: string;
  classes: string[];
  declarations: string;
  weight: number;
}

const SHEET = /<style\b[^>]*>(.*?)<\/style>/gis;
const START_TAG = /<([A-Za-z][\w:-]*)((?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'))*)(\s*\/?>)/g;
const SIMPLE_SELECTOR = /^([A-Za-z][\w-]*|\*)?((?:[.#][\w-]+)*)$/;

/**
 * The canvas draws SVG pictures but reads no style sheets, so their rules move into the elements. It knows the
 * selectors that drawing programs write: names, classes and ids, not places in the tree.
 */
export function inlineSvgStyles(svg: string): string {
  const sheets = Array.from(svg.matchAll(SHEET), ([, css]) => css);
  if (sheets.length === 0) return svg;
  const rules = rulesOf(sheets.join('\n').replace(/\/\*.*?\*\/|<!\[CDATA\[|\]\]>/gs, ''));
  return svg.replace(SHEET, '').replace(START_TAG, (element, tag: string, attributes: string, end: string) => {
    const classes = (attributeOf(attributes, 'class') ?? '').split(/\s+/);
    const id = attributeOf(attributes, 'id');
    const own = attributeOf(attributes, 'style');
    const styles = rules
      .filter((rule) => fits(rule, tag, id, classes))
      .map(({ declarations }) => declarations)
      .join(';');
    if (!styles) return element;
    const others = attributes.replace(/\sstyle\s*=\s*(?:"[^"]*"|'[^']*')/, '');
    // The last one counts, and the element's own are the strongest.
    return `<${tag}${others} style="${[styles, own].filter(Boolean).join(';').replaceAll('"', "'")}"${end}`;
  });
}

/** The weakest first. */
function rulesOf(css: string): Rule[] {
  const rules = Array.from(css.matchAll(/([^{}]+)\{([^{}]*)\}/g)).flatMap(([, selectors = '', declarations = '']) =>
    selectors.split(',').flatMap((selector) => ruleOf(selector.trim(), declarations.trim())),
  );
  return rules.sort((one, other) => one.weight - other.weight);
}

function ruleOf(selector: string, declarations: string): Rule[] {
  const [, tag, marks] = SIMPLE_SELECTOR.exec(selector) ?? [];
  if (!selector || marks === undefined) return [];
  const classes = Array.from(marks.matchAll(/\.([\w-]+)/g), ([, name = '']) => name);
  const id = /#([\w-]+)/.exec(marks)?.[1];
  const named = tag === '*' ? undefined : tag;
  return [{ tag: named, id, classes, declarations, weight: (id ? 100 : 0) + 10 * classes.length + (named ? 1 : 0) }];
}

const fits = (rule: Rule, tag: string, id: string | undefined, classes: string[]) =>
  (!rule.tag || rule.tag === tag) &&
  (!rule.id || rule.id === id) &&
  rule.classes.every((name) => classes.includes(name));

const attributeOf = (attributes: string, name: string) =>
  new RegExp(`\\s${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`)
    .exec(attributes)
    ?.slice(1)
    .find((value) => value !== undefined);
