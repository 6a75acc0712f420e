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

const flowchart = (source: string) => source.replace(WORDS, withQuotes).replace(NAMED_END, 'End');

/** A ";" would end the line. */
const messages = (source: string) => source.replace(/^([^:\n]+:)(.*)$/gm, (_, who: string, words: string) => who + words.replace(/;(?=.*\S)/g, '#59;'));

export function withoutSlips(source: string): string {
  const text = source.replace(/^(\s*)(?:\/\/|#(?!\w+;)).*$/gm, '$1').replace(/\s\/\/\s.*$/gm, '');
  if (/^\s*(?:flowchart|graph)\b/m.test(text)) return flowchart(text);
  if (/^\s*sequenceDiagram\b/m.test(text)) return messages(text);
  return /^\s*pie\b/m.test(text) ? text.replace(/(:\s*[\d.]+)\s*%/g, '$1') : text;
}
