/*
 * Defines which blocks, inline nodes and marks a document can hold, how each is read from HTML and
 * how it is drawn. Small helpers build the parts that blocks share, the table library supplies the
 * table specs, and one schema puts them together. The reader creates nodes by these names and the
 * editing commands look them up, so a renamed node or attribute has to change there too. No
 * drawing rule writes `origin`, so a block that is parsed from HTML begins with null and counts as
 * new.
 */
import { Schema, type AttributeSpec, type DOMOutputSpec, type NodeSpec } from 'prosemirror-model';
import { tableNodes } from 'prosemirror-tables';

/** Where a block was read from: a place in the book of sources. Blocks that came in later have none. */
const origin: Record<string, AttributeSpec> = { origin: { default: null, validate: 'number|null' } };

/** Markers, rules and columns stand on the side where the first words inside begin. */
const DIRECTED = { dir: 'auto' };

/**
 * Heading takes only the content and the group from here. It replaces both DOM rules, because its
 * tag depends on the level.
 */
const words = (tag: string): Pick<NodeSpec, 'content' | 'group' | 'parseDOM' | 'toDOM'> => ({
  content: 'inline*',
  group: 'block',
  parseDOM: [{ tag }],
  // The 0 marks the place where the editor puts the content of the node.
  toDOM: (): DOMOutputSpec => [tag, 0],
});

/** A block whose text is written as it stands. */
const source = (spec: NodeSpec): NodeSpec => ({
  content: 'text*',
  marks: '',
  group: 'block',
  code: true,
  defining: true,
  ...spec,
  attrs: { ...origin, ...spec.attrs },
});

/**
 * A cell holds exactly one paragraph, which is why the reader wraps the inline content of a cell
 * in one. Content with several blocks doesn't fit in.
 */
const tables = tableNodes({
  tableGroup: 'block',
  cellContent: 'paragraph',
  cellAttributes: {
    align: {
      default: null,
      // An unset style reads as an empty string. It becomes null here, the same value that a cell
      // without alignment has by default.
      getFromDOM: (cell) => cell.style.textAlign || null,
      // Null adds no style at all. This sets the whole style string, so a second cell attribute
      // with a style of its own would have to append to it.
      setDOMAttr(value, attributes) {
        if (value) attributes.style = `text-align: ${value as string}`;
      },
    },
  },
});
/**
 * The attributes of the library, such as the column span, have to be spread in first: without them
 * its table commands would miss what they read from the cells.
 */
const withOrigin = (spec: NodeSpec): NodeSpec => ({ ...spec, attrs: { ...spec.attrs, ...origin } });

/** Web pages name the language of code by a class of its frame, or of what is around it. */
function languageOf(code: HTMLElement): string {
  // The first child comes first because a `pre` often has a `code` inside that carries the class.
  // The names are joined in this order, so the earliest match wins: child, then the frame, then
  // its parent.
  const names = [code.firstElementChild, code, code.parentElement].map((element) => element?.className ?? '').join(' ');
  // `language-ts` gives `ts`, `lang-c++` gives `c++`, and a class without such a prefix gives the
  // empty string, the default of the attribute.
  return /\b(?:language|lang|highlight-source)-([\w+#-]+)/.exec(names)?.[1] ?? '';
}

/** What a document can hold. */
export const schema = new Schema({
  nodes: {
    doc: { content: 'block+' },
    paragraph: { ...words('p'), attrs: origin },
    heading: {
      ...words('h1'),
      attrs: { ...origin, level: { default: 1, validate: 'number' } },
      defining: true,
      parseDOM: [1, 2, 3, 4, 5, 6].map((level) => ({ tag: `h${level}`, attrs: { level } })),
      // Level 3 is drawn as `h3`. The attribute is only checked to be a number, so whoever sets it
      // must keep it between 1 and 6.
      toDOM: ({ attrs }) => [`h${attrs.level as number}`, 0],
    },
    blockquote: {
      content: 'block+',
      group: 'block',
      attrs: origin,
      defining: true,
      parseDOM: [{ tag: 'blockquote' }],
      toDOM: () => ['blockquote', DIRECTED, 0],
    },
    bullet_list: {
      content: 'list_item+',
      group: 'block list',
      attrs: { ...origin, marker: { default: null, validate: 'string|null' }, loose: { default: false, validate: 'boolean' } },
      parseDOM: [{ tag: 'ul' }],
      // Neither `marker` nor `loose` is written here, so a list that passes through HTML comes
      // back with null and false.
      toDOM: () => ['ul', DIRECTED, 0],
    },
    ordered_list: {
      content: 'list_item+',
      group: 'block list',
      attrs: { ...origin, marker: { default: null, validate: 'string|null' }, loose: { default: false, validate: 'boolean' }, start: { default: 1, validate: 'number' } },
      parseDOM: [{ tag: 'ol', getAttrs: (list) => ({ start: (list as HTMLOListElement).start || 1 }) }],
      // The first number is written because the parse rule reads it back: a list that begins at 3
      // still does after it was copied as HTML.
      toDOM: ({ attrs }) => ['ol', { ...DIRECTED, start: attrs.start as number }, 0],
    },
    list_item: {
      content: 'paragraph block*',
      attrs: { ...origin, checked: { default: null, validate: 'boolean|null' } },
      defining: true,
      parseDOM: [{ tag: 'li', getAttrs: ({ dataset: { checked } }) => ({ checked: checked ? checked === 'true' : null }) }],
      // There are three states: null is a plain item, true and false are tasks. An open task still
      // needs the attribute with the text `false`, since the press on a box looks for
      // `li[data-checked]`, and the parse rule compares with `true` because the text `false` is
      // truthy.
      toDOM: ({ attrs }) =>
        attrs.checked === null ? ['li', 0] : ['li', { 'data-checked': String(attrs.checked) }, 0],
    },
    code_block: source({
      attrs: { language: { default: '', validate: 'string' }, fence: { default: '```', validate: 'string' } },
      parseDOM: [{ tag: 'pre', preserveWhitespace: 'full', getAttrs: (code) => ({ language: languageOf(code) }) }],
      // The class has the form that `languageOf` looks for, so the language survives copying. The
      // fence isn't written, and parsed code gets the default of three backticks.
      toDOM: ({ attrs }) => ['pre', { spellcheck: 'false' }, ['code', attrs.language ? { class: `language-${attrs.language as string}` } : {}, 0]],
    }),
    /** Display math, without its signs. */
    math_block: source({
      // An empty formula gets the attribute `data-empty`, so styles can tell it apart. Otherwise
      // the spread of false adds nothing.
      toDOM: ({ content }) => ['div', { class: 'doc-math-block', spellcheck: 'false', ...(content.size === 0 && { 'data-empty': '' }) }, 0],
      parseDOM: [{ tag: 'div.doc-math-block', preserveWhitespace: 'full' }],
    }),
    /** What the page can't show: HTML, comments, the addresses of links. */
    source_block: source({
      // The parse rule has priority 60, above the default of 50. Without it the plain `pre` rule
      // of code blocks, which is declared earlier, would match first and turn such a block into
      // code.
      toDOM: () => ['pre', { class: 'doc-source', spellcheck: 'false' }, ['code', 0]],
      parseDOM: [{ tag: 'pre.doc-source', preserveWhitespace: 'full', priority: 60 }],
    }),
    horizontal_rule: { group: 'block', attrs: origin, parseDOM: [{ tag: 'hr' }], toDOM: () => ['hr'] },
    table: withOrigin({ ...tables.table, toDOM: () => ['div', { class: 'tableWrapper' }, ['table', DIRECTED, ['tbody', 0]]] }),
    table_row: withOrigin(tables.table_row),
    table_cell: withOrigin(tables.table_cell),
    table_header: withOrigin(tables.table_header),
    text: { group: 'inline' },
    image: {
      inline: true,
      group: 'inline',
      draggable: true,
      attrs: { src: { validate: 'string' }, alt: { default: '', validate: 'string' }, title: { default: null, validate: 'string|null' } },
      parseDOM: [
        {
          tag: 'img[src]',
          // The selector asks for `src`, so that attribute is there. A missing `alt` becomes an
          // empty string, while a missing title stays null and so differs from an empty one.
          getAttrs: (picture) => ({
            src: picture.getAttribute('src'),
            alt: picture.getAttribute('alt') ?? '',
            title: picture.getAttribute('title'),
          }),
        },
      ],
      toDOM: ({ attrs }) => ['img', { src: attrs.src as string, alt: attrs.alt as string, loading: 'lazy' }],
    },
    hard_break: {
      inline: true,
      group: 'inline',
      selectable: false,
      linebreakReplacement: true,
      parseDOM: [{ tag: 'br' }],
      toDOM: () => ['br'],
      // Text taken from a paragraph shows a break as a newline. Together with
      // `linebreakReplacement`, which turns breaks into newlines when a block becomes code, this
      // keeps lines apart.
      leafText: () => '\n',
    },
  },
  marks: {
    link: {
      attrs: { href: { validate: 'string' }, title: { default: null, validate: 'string|null' } },
      inclusive: false,
      parseDOM: [
        {
          tag: 'a[href]',
          // The attribute is read, not the property `href`, which the browser would resolve
          // against the address of the page. A relative link stays as it was written.
          getAttrs: (link) => ({ href: link.getAttribute('href'), title: link.getAttribute('title') }),
        },
      ],
      // It opens from the app's dialog only: a tap puts the cursor into it.
      toDOM: ({ attrs }) => ['a', { href: attrs.href as string, rel: 'noreferrer' }, 0],
    },
    strong: {
      parseDOM: [{ tag: 'strong' }, { tag: 'b', getAttrs: (bold) => bold.style.fontWeight !== 'normal' && null }, { style: 'font-weight=bold' }],
      // In the rule for `b`, null accepts the element and false rejects it. So a `b` that only
      // wraps text of normal weight doesn't make it bold.
      toDOM: () => ['strong', 0],
    },
    em: { parseDOM: [{ tag: 'i' }, { tag: 'em' }, { style: 'font-style=italic' }], toDOM: () => ['em', 0] },
    strike: { parseDOM: [{ tag: 's' }, { tag: 'del' }, { style: 'text-decoration=line-through' }], toDOM: () => ['del', 0] },
    code: { code: true, excludes: 'code math verbatim', parseDOM: [{ tag: 'code' }], toDOM: () => ['code', { spellcheck: 'false' }, 0] },
    /** A formula between its signs. */
    math: { inclusive: false, toDOM: () => ['span', { class: 'doc-math', spellcheck: 'false' }, 0] },
    /** Markup that the page can't show, written as it stands. */
    verbatim: { inclusive: false, toDOM: () => ['span', { class: 'doc-math', spellcheck: 'false' }, 0] },
  },
});
