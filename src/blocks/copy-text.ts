import { attr, flag } from './attributes';
import { checkRows, nameOf, tabTitles } from './controls';
import { splitDrawnFences } from './drawn-fences';
import { passes } from './expressions/evaluate';
import { fillAddress, fillWords, interpolate } from './expressions/interpolate';
import { listIn } from './expressions/read-values';
import { collapseText } from './inline-text';
import { parseUi } from './parse-ui';
import { progressOf } from './progress';
import { buildScope, type BlockScope } from './scope';
import { detailOf, titleOf } from './synonyms';
import { tableRows } from './table-rows';
import { isInlineTag, isSilentTag } from './tags';
import { elementsOf, type UiElement, type UiNode } from './ui-node';
import { formatValue, withUnit, type UiValue } from './ui-values';

/** Replies as text for the clipboard: what is drawn in them is written as ordinary Markdown. */

const FENCE = '```';

export function plainReply(text: string): string {
  if (!text.includes(FENCE)) return text;
  return splitDrawnFences(text)
    .map((part) => {
      if (part.type === 'text') return part.text;
      if (part.type === 'ui') return `${uiToMarkdown(part.source, !part.closed)}\n`;
      return `${FENCE}mermaid\n${part.source}${part.closed ? `${FENCE}\n` : ''}`;
    })
    .join('');
}

/** A block as its markup gives it, without what the person set. `isCut`: the reply stops short in it. */
export function uiToMarkdown(source: string, isCut = false): string {
  const nodes = parseUi(source, true, isCut);
  return sayNodes(nodes, buildScope(nodes, new Map()));
}

const joined = (parts: readonly (string | undefined)[], between: string) => parts.filter(Boolean).join(between);
const paragraphs = (...parts: (string | undefined)[]) => joined(parts, '\n\n');
const line = (...parts: (string | undefined)[]) => joined(parts, ' ');
const bold = (text: string | undefined) => text && `**${text.replaceAll('**', '')}**`;
const aside = (text: string | undefined) => text && `(${text})`;
const quoted = (text: string) => text && text.replace(/^/gm, '> ').replace(/^> $/gm, '>');

/** Stands for a line break while white space is folded. */
const BREAK = '\ue000';

/** The words of a run, without the elements in it. */
function wordsOf(nodes: readonly UiNode[], scope: BlockScope): string {
  const raw = (list: readonly UiNode[]): string =>
    list
      .map((node) => {
        if (node.type === 'text') return fillWords(node.text, scope);
        if (node.tag === 'br') return BREAK;
        if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), scope)) return '';
        // What stands by itself is no part of the word before it.
        return isInlineTag(node.tag) ? raw(node.children) : ` ${raw(node.children)} `;
      })
      .join('');
  return collapseText(raw(nodes)).trim().replace(/ ?\ue000 ?/g, '\n');
}

export function sayNodes(nodes: readonly UiNode[], scope: BlockScope): string {
  const parts: string[] = [];
  let run: UiNode[] = [];
  const endRun = () => {
    parts.push(wordsOf(run, scope));
    run = [];
  };
  for (const node of nodes) {
    if (node.type === 'text' || isInlineTag(node.tag)) {
      run.push(node);
      continue;
    }
    endRun();
    if (!isSilentTag(node.tag) && passes(node.attrs.get('if'), scope)) parts.push(sayElement(node, scope));
  }
  endRun();
  return parts.filter(Boolean).reduce((said, part, index, all) => {
    const isList = part.startsWith('- ') && all[index - 1]?.startsWith('- ');
    return index === 0 ? part : `${said}${isList ? '\n' : '\n\n'}${part}`;
  }, '');
}

export function sayElement(element: UiElement, scope: BlockScope): string {
  const { attrs, children, tag } = element;
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const given = (...names: string[]) => read(attr(attrs, ...names));
  const address = (...names: string[]) => {
    const text = attr(attrs, ...names);
    return text && fillAddress(text, scope);
  };
  const title = read(titleOf(element));
  const detail = read(detailOf(element));
  const body = () => sayNodes(children, scope);
  const words = () => wordsOf(children, scope);

  switch (tag) {
    case 'card': {
      const cover = address('image', 'cover');
      return paragraphs(cover && `![${title ?? ''}](${cover})`, bold(title), detail, body());
    }
    case 'tabs': {
      const titles = tabTitles(element);
      const panes = elementsOf(children, 'tab').map((tab, index) =>
        paragraphs(bold(titles[index]), sayNodes(tab.children, scope)),
      );
      return paragraphs(...panes);
    }
    case 'details':
      return paragraphs(bold(title), body());
    case 'steps':
      return elementsOf(children, 'step')
        .map((step, index) => `${index + 1}. ${sayStep(step, scope)}`)
        .join('\n');
    case 'heading':
      return bold(words()) ?? '';
    case 'quote': {
      const author = given('by', 'author', 'cite', 'source');
      return quoted(body()) + (author ? `\n> ${author}` : '');
    }
    case 'callout':
      return quoted(paragraphs(bold(title), body()));
    case 'stat':
      return `- ${joined([joined([title, line(given('value'), aside(given('delta', 'change')))], ': '), detail], ', ')}`;
    case 'progress':
      return `- ${joined([title, progressOf(element, scope).words], ': ')}`;
    case 'rating':
      return `${given('value') ?? 0} / ${given('max') ?? 5}`;
    case 'badge':
      return words();
    case 'list': {
      const isOrdered = flag(attrs, 'ordered');
      return elementsOf(children, 'item')
        .map((item, index) => {
          const mark = isOrdered ? `${index + 1}. ` : '- ';
          return mark + sayElement(item, scope).replace(/\n(?=.)/g, `\n${' '.repeat(mark.length)}`);
        })
        .join('\n');
    }
    case 'item': {
      const [own, within] = withoutLists(children);
      const said = wordsOf(own, scope);
      const head = line(joined([bold(title), detail ?? said], ': '), aside(given('value')));
      return joined([head, detail && said, sayNodes(within, scope)], '\n');
    }
    case 'table':
      return sayTable(element, scope);
    case 'chart':
      return paragraphs(bold(title), chartTable(element, scope));
    case 'image': {
      const source = address('src', 'url');
      return source ? joined([`![${given('alt') ?? ''}](${source})`, given('caption')], '\n') : '';
    }
    case 'divider':
      return '---';
    case 'checklist':
      return checkRows(element)
        .map((row) => `- [${flag(row.attrs, 'checked') ? 'x' : ' '}] ${wordsOf(row.children, scope)}`)
        .join('\n');
    case 'quiz':
      return paragraphs(
        bold(title),
        listIn(attrs.get('options'), scope)
          .map((option) => `- ${formatValue(option)}`)
          .join('\n'),
      );
    case 'slider':
    case 'input':
    case 'choice':
    case 'toggle': {
      const name = nameOf(element);
      const value = name !== undefined && scope.has(name) ? formatValue(scope.get(name)) : given('value');
      return title && value ? `- ${title}: ${withUnit(value, given('unit'))}` : '';
    }
    case 'button':
    case 'icon':
      return '';
    default:
      return body();
  }
}

/** Lists in an item stand below its own words. */
const withoutLists = (nodes: readonly UiNode[]): [own: UiNode[], lists: UiNode[]] => {
  const isList = (node: UiNode) => node.type === 'element' && ['list', 'checklist', 'steps', 'table'].includes(node.tag);
  return [nodes.filter((node) => !isList(node)), nodes.filter(isList)];
};

function sayStep(step: UiElement, scope: BlockScope): string {
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const head = line(bold(read(titleOf(step))), aside(read(attr(step.attrs, 'label', 'time', 'date', 'meta'))));
  return joined([head, sayNodes(step.children, scope)], '\n').replace(/^(?=.)/gm, '   ').trimStart();
}

function sayTable({ children }: UiElement, scope: BlockScope): string {
  const rows = tableRows(children);
  const header = rows[0]?.cells.every(({ heading }) => heading) ?? false;
  return tableOf(
    rows.map(({ cells }) => cells.map(({ nodes }) => wordsOf(nodes, scope))),
    header && rows[0]!.cells.length > 0,
  );
}

function chartTable({ attrs, children }: UiElement, scope: BlockScope): string {
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const valuesOf = (each: UiElement['attrs']) => listIn(attr(each, 'values', 'data'), scope);
  const written = elementsOf(children, 'series');
  const series =
    written.length > 0
      ? written.map(({ attrs: own }, index) => ({
          name: read(attr(own, 'name', 'label', 'title')) ?? `Series ${index + 1}`,
          values: valuesOf(own),
        }))
      : [{ name: 'Value', values: valuesOf(attrs) }];
  const cell = (value: UiValue) => (value === undefined ? '' : formatValue(value));
  const rows = listIn(attr(attrs, 'labels', 'categories', 'x'), scope).map((category, index) => [
    cell(category),
    ...series.map(({ values }) => cell(values[index])),
  ]);
  return tableOf([['', ...series.map(({ name }) => name)], ...rows], true);
}

export function tableOf(rows: readonly (readonly string[])[], header: boolean): string {
  if (rows.length === 0) return '';
  const count = Math.max(...rows.map(({ length }) => length));
  const write = (cells: readonly string[]) =>
    // A line feed would end the row.
    `| ${Array.from({ length: count }, (_, index) => (cells[index] ?? '').replace(/\s*\n\s*/g, ' ')).join(' | ')} |`;
  const [head = [], ...body] = header ? rows : [[], ...rows];
  return [write(head), write(Array<string>(count).fill('---')), ...body.map(write)].join('\n');
}
