/*
 * Reads the Swift or Kotlin sources of installed Expo packages and finds, by pattern matching
 * alone, what their modules declare. readExpoModules gathers the sources and hands each to
 * readModule, which cuts out the view blocks, then the class blocks, and counts what remains as
 * the module's own. Nothing is compiled, so a function, property or prop is found only if its name
 * stands as a string right after the opening parenthesis.
 */
import fs from 'node:fs';
import path from 'node:path';

import type { Declared, DeclaredModule, Platform } from '../native/types';

const packages = path.resolve(import.meta.dirname, '../../../node_modules');

/**
 * Text before the match of `start` is dropped when members are read, so helpers declared above the
 * definition don't count.
 */
const SOURCES = {
  ios: { folder: 'ios', ending: '.swift', start: /func definition\(\) -> ModuleDefinition \{/ },
  android: { folder: 'android/src', ending: '.kt', start: /ModuleDefinition \{|override fun definition\(\)[^{]*\{/ },
};

const VIEW = /\b(?:View|ExpoUIView)\s*(?:<[^>(]*>)?\(/;
const CLASS = /\bClass\s*(?:<[^>(]*>)?\(/;

const foundBy = (pattern: RegExp, text: string): string[] => [...text.matchAll(pattern)].map(([, found]) => found!);

/** The first names in `WORD("name"`. */
const namesIn = (text: string, word: string) => foundBy(new RegExp(`\\b(?:${word})(?:<[^>(]*>)?\\(\\s*"([^"]+)"`, 'g'), text);

/** All names in `Events("one", "another")`. */
const eventsIn = (text: string) => foundBy(/\bEvents\(([^)]*)\)/g, text).flatMap((list) => foundBy(/"([^"]+)"/g, list));

const declaredIn = (text: string): Declared => ({
  sync: namesIn(text, 'Function|StaticFunction'),
  async: namesIn(text, 'AsyncFunction|StaticAsyncFunction'),
  properties: namesIn(text, 'Property|Constant'),
});

interface Block {
  head: string;
  body: string;
}

/** Takes the blocks `HEAD(…) { … }` out of a text. */
function takeBlocks(text: string, head: RegExp): { blocks: Block[]; rest: string } {
  // The pattern has no `g` flag, so each call searches from the beginning of the text it is given.
  const match = head.exec(text);
  if (!match) return { blocks: [], rest: text };
  // The head keeps its arguments, from which a name may be read: `View(Foo.self) {` gives the head
  // `View(Foo.self) `.
  const open = text.indexOf('{', match.index + match[0].length);
  let end = open;
  // Counts braces so that nested closures stay in the body: in `{ a { b } c }` the depth goes 1,
  // 2, 1, 0, and the last brace ends it.
  for (let depth = 0; end < text.length; end++) {
    if (text[end] === '{') depth++;
    else if (text[end] === '}' && --depth === 0) break;
  }
  const block = { head: text.slice(match.index, open), body: text.slice(open, end + 1) };
  const { blocks, rest } = takeBlocks(text.slice(0, match.index) + text.slice(end + 1), head);
  return { blocks: [block, ...blocks], rest };
}

const typeIn = (head: string) => /(\w+)(?:\.self|::class)/.exec(head)?.[1];
const stringIn = (head: string) => /"([^"]+)"/.exec(head)?.[1];

/** Kotlin may name things by constants. */
function withConstants(source: string): string {
  let text = source;
  // The parentheses are part of the match, so only a constant that is the sole argument is
  // replaced: with `const val CHANGE = "onChange"`, `Events(CHANGE)` becomes `Events("onChange")`.
  for (const [, name, value] of source.matchAll(/const val (\w+)(?:: String)? = ("[^"]+")/g)) text = text.replaceAll(`(${name})`, `(${value})`);
  return text;
}

function readModule(source: string, start: RegExp): [name: string, module: DeclaredModule] | undefined {
  // Lines that are wholly comments go first, or declarations in them would count.
  const text = withConstants(source.replace(/^\s*\/\/.*$/gm, ''));
  const definition = start.exec(text);
  // Without a `Name("…")` the class gives the name, less its ending: `class ClipboardModule :
  // Module` gives `Clipboard`.
  const name = namesIn(text, 'Name')[0] ?? /class (\w+?)(?:Module)?\s*[:(]/.exec(text)?.[1];
  if (!definition || !name) return undefined;
  // Views must leave the text before the module's own members are read, or an AsyncFunction of a
  // view would be listed as the module's too.
  const views = takeBlocks(text.slice(definition.index), VIEW);
  const classes = takeBlocks(views.rest, CLASS);
  return [
    name,
    {
      ...declaredIn(classes.rest),
      classes: Object.fromEntries(classes.blocks.map(({ head, body }) => [stringIn(head) ?? typeIn(head), declaredIn(body)])),
      views: Object.fromEntries(
        views.blocks.map(({ head, body }) => [
          namesIn(body, 'Name|ViewName')[0] ?? typeIn(head) ?? stringIn(head),
          { props: namesIn(body, 'Prop'), events: eventsIn(body), functions: namesIn(body, 'AsyncFunction') },
        ]),
      ),
    },
  ];
}

const filesIn = (folder: string) => fs.readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => path.join(folder, file));

/** What the native side of each installed Expo module offers, read from its own Swift or Kotlin source. */
export function readExpoModules(platform: Platform): Record<string, DeclaredModule> {
  const { folder, ending, start } = SOURCES[platform];
  const names = [...fs.readdirSync(packages).filter((name) => name.startsWith('expo')), '@expo/ui'];
  const sources = names
    .filter((name) => fs.existsSync(path.join(packages, name, 'expo-module.config.json')))
    .map((name) => path.join(packages, name, folder))
    .flatMap((place) => (fs.existsSync(place) ? filesIn(place) : []))
    .filter((file) => file.endsWith(ending) && !/Tests?\//.test(file))
    .map((file) => fs.readFileSync(file, 'utf8'));
  // A source without a definition or name yields nothing. If two sources give the same name, the
  // later one replaces the earlier.
  return Object.fromEntries(sources.flatMap((source) => [readModule(source, start)].filter((module) => module !== undefined)));
}
