/**
 * Slips that replies make every day in the language of diagrams. A diagram that is refused is read once more without them;
 * one that can be read is left as it is.
 */

const quoted = (label: string) => `"${label.trim().replace(/^"(.*)"$/s, '$1').replaceAll('"', '#quot;')}"`;

/** What stands around the words of a node, the longer signs first. */
const SHAPES = ['([ ])', '[[ ]]', '[( )]', '((( )))', '(( ))', '{{ }}', '[/ /]', '[/ \\]', '[\\ \\]', '[\\ /]', '[ ]', '( )', '{ }'].map((shape) => shape.split(' ') as [string, string]);
const escaped = (signs: string) => signs.replace(/[[\](){}\\/]/g, '\\$&');
const NODE = SHAPES.map(([open, close]) => `${escaped(open)}.+?${escaped(close)}`).join('|');

/** The title of a part, the words on a line, and those of a node, which another one or the end of its line follows. */
const WORDS = new RegExp(
  `(?<=^\\s*subgraph\\s+)[^"[\\n]*[^"[\\w\\s-][^"[\\n]*$|\\|[^|\\n]+\\||(?<=(?:^|[\\s;&>|])[\\w.-]*\\w\\s*)(?:${NODE})(?=\\s*(?:$|;|:::|&|<?[-=.~ox]*(?:--|==|-\\.|~~~)))`,
  'gm',
);

function withQuotes(words: string): string {
  const [open, close] = words.startsWith('|') ? ['|', '|'] : (SHAPES.find(([begin, end]) => words.startsWith(begin) && words.endsWith(end)) ?? ['', '']);
  return open + quoted(words.slice(open.length, words.length - close.length)) + close;
}

/** "end" closes a part, so no node can have that name. */
const NAMED_END = /(?<=[->=x.o|&]\s*)end(?=\s*(?:$|[[({&;]|[-=.]{2}))|(?<=^\s*)end(?=\s*(?:[[({]|[-=.]{2}))/gm;

/** Words on a line: "A -- x > 5 (no) --> B". */
const ON_LINE = /(?<=[\s\])}])--\s+([^\s|>"-][^\n|"]*?)\s+--+>/g;
/** Arrows of other languages. */
const ARROWS = /(?<=[\w\])}"]\s*)(?:->|=>|\u2192)(?=\s*[\w|])/g;
/** The names of nodes hold no blanks. */
const NAME_WITH_BLANKS = /(?<=(?:^(?!\s*(?:subgraph|style|class|classDef|linkStyle|click|direction|flowchart|graph)\b)|--+>(?:\|[^|\n]*\|)?)\s*)\p{L}[\p{L}\d]*(?: [\p{L}\d]+)+(?=\s*(?:$|--))/gmu;

const flowchart = (source: string) =>
  source
    .replace(/(?<![^])(?!\s*---)([^]*?)^[ \t]*title:?[ \t]+(.+)\n/m, (_, before: string, title: string) => `---\ntitle: ${quoted(title)}\n---\n${before}`)
    .replace(ON_LINE, '-->|$1|')
    .replace(WORDS, withQuotes)
    .replace(ARROWS, (arrow) => (arrow === '=>' ? '==>' : '-->'))
    .replace(NAME_WITH_BLANKS, (name) => `${name.replaceAll(' ', '_')}["${name}"]`)
    .replace(NAMED_END, 'End')
    .replace(/\s*--+>[ \t]*$/gm, '');

/** A ";" would end the line. What is active is marked with others of these signs than the engine counts. */
const messages = (source: string) =>
  source
    .replace(/^([^:\n]+:)(.*)$/gm, (_, who: string, words: string) => who + words.replace(/;(?=.*\S)/g, '#59;'))
    .replace(/^([^:\n]*?--?(?:>>?|x|\)))[ \t]*[+-]/gm, '$1')
    .replace(/^\s*(?:de)?activate\b.*$/gm, '')
    .replace(/^([^:\n"-]*?)=>/gm, '$1->>')
    .replace(/^(\s*note (?:left|right)) (?!of\b)/gim, '$1 of ');

/** How one thing belongs to another has to be said, if only with nothing. */
const relations = (source: string) => source.replace(/^(\s*[^\s{}]+\s+[|}][|o{}]?(?:--|\.\.)[|o{}]{2}\s+[^\s:{}]+)[ \t]*$/gm, '$1 : ""').replace(/^([^:"\n]+(?:--|\.\.)[^:"\n]+:[ \t]*)([^"\n]*\S[ \t][^"\n]*?)[ \t]*$/gm, '$1"$2"');

/** Sums as people write them, and names without quotes. */
const shares = (source: string) =>
  source
    .replace(/(:\s*)[$\u20ac\u00a3]?\s*([\d.,]+)\s*(?:%|\u20ac)?[ \t]*$/gm, (_, before: string, sum: string) => before + sum.replace(/,(?=\d{3}\b)/g, '').replace(',', '.'))
    .replace(/^(\s*)(?!title\b|pie\b)([^"'\s][^:"\n]*?)\s*:(?=\s*[\d.])/gm, '$1"$2" :');

const classes = (source: string) =>
  source
    .replace(/^(\s*)interface\s+(\w+)[ \t]*(\{?)[ \t]*$/gm, (_, indent: string, name: string, brace: string) => `${indent}class ${name}${brace || ' {'}\n<<interface>>${brace ? '' : '\n}'}`)
    .replace(/(?<=\w)<([^<>\n|]+)>(?![|-])/g, '~$1~');

/** There is one root, and all else belongs to it. */
const branches = (source: string) => source.replace(/^(\s*mindmap\b.*\n(?:\s*\n)*.*\n)([^]*)$/, (_, root: string, rest: string) => root + rest.replace(/^(?=.)/gm, '  '));

type Mends = readonly (readonly [kind: RegExp, mend: (source: string) => string])[];

const mended = (source: string, mends: Mends) => mends.find(([kind]) => kind.test(source))?.[1](source) ?? source;

const isPhrase = (words: string) => /^[\p{L}\d_]+(?: +[\p{L}\d_'&-]+)+$/u.test(words);

/** The name of a state would end at its first blank. */
function states(source: string): string {
  const named = new Set<string>();
  return source.replace(/^([ \t]*)(\S.*?)[ \t]*-->[ \t]*([^:\n]+?)[ \t]*(:.*)?$/gm, (line, indent: string, from: string, to: string, label = '') => {
    const idOf = (name: string) => (isPhrase(name) ? name.replace(/\W+/gu, '_') : name);
    const names = [from, to].filter((name) => isPhrase(name) && !named.has(name));
    for (const name of names) named.add(name);
    const declared = names.map((name) => `${indent}state "${name}" as ${idOf(name)}\n`).join('');
    return `${declared}${indent}${idOf(from)} --> ${idOf(to)}${label && ` ${label.replace(/;(?=.*\S)/g, '#59;')}`}`;
  });
}

/** "Pizza (Margherita)" would show as "Margherita". */
const topics = (source: string) =>
  source.replace(/^([ \t]*)([^\s()[\]{}"][^()[\]{}"\n]*[ \t][([{].*)$/gm, (_, indent: string, words: string) => `${indent}topic["${words.trim()}"]`);

/** What comes after the last colon is when. "Call Ann" would be taken for a command. */
const tasks = (source: string) =>
  source.replace(/^([ \t]*(?!title\b|section\b|dateFormat\b|axisFormat\b|tickInterval\b)[^\n]*\S)([ \t]*:[ \t]+[^\n]*?)$/gm, (_, name: string, when: string) => name.replace(/^\s*(?=(?:call|click)\s)/i, '$&\u2060').replaceAll(':', '#58;') + when);

/** What the engine draws without a word of it, but as something else. */
const MISREAD: Mends = [
  [/^\s*(?:flowchart|graph)\b/m, (source) => source.replace(/(?<=[\w\])}][ \t]*)--([^\s|>"-][^\n|">-]*?[ox])--+>/g, '-->|$1|')],
  [/^\s*sequenceDiagram\b/m, (source) => source.replace(/^([^:#\n]+:)(.*)$/gm, (_, who: string, words: string) => who + words.replace(/#(?!(?:\d+|[a-z]{2,}\d*);)/gi, '#35;'))],
  [/^\s*stateDiagram\b/m, states],
  [/^\s*mindmap\b/m, topics],
  [/^\s*gantt\b/m, tasks],
  [/^\s*classDiagram\b/m, (source) => source.replace(/(?<=\))[ \t]*:[ \t]*(?=\S)/g, ' ')],
];

export const asMeant = (source: string) => mended(source, MISREAD);

const MENDS: Mends = [
  [/^\s*(?:flowchart|graph)\b/m, flowchart],
  [/^\s*sequenceDiagram\b/m, messages],
  [/^\s*pie\b/m, shares],
  [/^\s*erDiagram\b/m, relations],
  [/^\s*classDiagram\b/m, classes],
  [/^\s*mindmap\b/m, branches],
  [/^\s*timeline\b/m, (source) => source.replace(/(?<=\d):(?=\d\d)/g, '#58;')],
  [/^\s*quadrantChart\b/m, (source) => source.replace(/^(\s*)([^"\n:]*[^"\n:\w\s][^"\n:]*):(?=\s*\[)/gm, '$1"$2":')],
];

export function withoutSlips(source: string): string {
  const text = source
    .replace(/^(\s*)(?:\/\/|#(?!\w+;)).*$/gm, '$1')
    .replace(/\s(?:\/\/\s|%%(?!\{)).*$/gm, '')
    .replace(/^(\s*---\s*\n(?:.*\n)*?title:[ \t]*)([^"'\n].*)$/m, (_, before: string, title: string) => before + JSON.stringify(title));
  const isNamed = /^\s*(?:---|%%\{|[a-z][\w-]*\s*(?:$|[\s;]))/i.test(text) && !/^\s*\w+\s*-->/.test(text);
  return mended(isNamed ? text : `flowchart TD\n${text}`, MENDS);
}
