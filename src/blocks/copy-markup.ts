import { attr, flag } from './attributes';
import { checkRows, nameOf, tabTitles } from './controls';
import { sayChart, sayTable } from './copy-tables';
import { aside, bold, copiedWords, joined, line, paragraphs, quoted } from './copy-words';
import { passes } from './expressions/evaluate';
import { fillAddress, interpolate } from './expressions/interpolate';
import { listIn } from './expressions/read-values';
import { progressOf } from './progress';
import type { BlockScope } from './scope';
import { detailOf, titleOf } from './synonyms';
import { isInlineTag, isSilentTag } from './tags';
import { elementsOf, type UiElement, type UiNode } from './ui-node';
import { formatValue, withUnit } from './ui-values';

/** What a block shows, as ordinary Markdown. */
export function sayNodes(nodes: readonly UiNode[], scope: BlockScope): string {
  const parts: string[] = [];
  let run: UiNode[] = [];
  const endRun = () => {
    parts.push(copiedWords(run, scope));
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

function sayElement(element: UiElement, scope: BlockScope): string {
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
  const words = () => copiedWords(children, scope);

  switch (tag) {
    case 'card': {
      const cover = address('image', 'cover');
      return paragraphs(cover && `![${title ?? ''}](${cover})`, bold(title), detail, body());
    }
    case 'tabs':
      return sayTabs(element, scope);
    case 'details':
      return paragraphs(bold(title), body());
    case 'steps':
      return saySteps(element, scope);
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
    case 'list':
      return sayList(element, scope);
    case 'item':
      return sayItem(element, scope);
    case 'table':
      return sayTable(element, scope);
    case 'chart':
      return paragraphs(bold(title), sayChart(element, scope));
    case 'image': {
      const source = address('src', 'url');
      return source ? joined([`![${given('alt') ?? ''}](${source})`, given('caption')], '\n') : '';
    }
    case 'divider':
      return '---';
    case 'checklist':
      return checkRows(element)
        .map((row) => `- [${flag(row.attrs, 'checked') ? 'x' : ' '}] ${copiedWords(row.children, scope)}`)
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

function sayTabs(element: UiElement, scope: BlockScope): string {
  const titles = tabTitles(element);
  const panes = elementsOf(element.children, 'tab');
  return paragraphs(...panes.map((tab, index) => paragraphs(bold(titles[index]), sayNodes(tab.children, scope))));
}

function sayList({ attrs, children }: UiElement, scope: BlockScope): string {
  const isOrdered = flag(attrs, 'ordered');
  return elementsOf(children, 'item')
    .map((item, index) => {
      const mark = isOrdered ? `${index + 1}. ` : '- ';
      return mark + sayItem(item, scope).replace(/\n(?=.)/g, `\n${' '.repeat(mark.length)}`);
    })
    .join('\n');
}

function sayItem(item: UiElement, scope: BlockScope): string {
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const detail = read(detailOf(item));
  const [own, within] = withoutLists(item.children);
  const said = copiedWords(own, scope);
  const head = line(joined([bold(read(titleOf(item))), detail ?? said], ': '), aside(read(item.attrs.get('value'))));
  return joined([head, detail && said, sayNodes(within, scope)], '\n');
}

/** Lists in an item stand below its own words. */
const withoutLists = (nodes: readonly UiNode[]): [own: UiNode[], lists: UiNode[]] => {
  const isList = (node: UiNode) => node.type === 'element' && ['list', 'checklist', 'steps', 'table'].includes(node.tag);
  return [nodes.filter((node) => !isList(node)), nodes.filter(isList)];
};

const saySteps = ({ children }: UiElement, scope: BlockScope) =>
  elementsOf(children, 'step')
    .map((step, index) => `${index + 1}. ${sayStep(step, scope)}`)
    .join('\n');

function sayStep(step: UiElement, scope: BlockScope): string {
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const head = line(bold(read(titleOf(step))), aside(read(attr(step.attrs, 'label', 'time', 'date', 'meta'))));
  return joined([head, sayNodes(step.children, scope)], '\n').replace(/^(?=.)/gm, '   ').trimStart();
}
