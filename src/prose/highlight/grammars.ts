/*
 * Describes families of languages as plain data and finds the grammar for the language named
 * beside a code. The families are listed under strings of names, indexed once by single name when
 * the module loads, and `grammarFor` tidies a name before asking that index. `rulesOf` turns the
 * fields of a grammar into patterns, and `scan` keeps the outcome by the identity of the grammar
 * object, so a grammar must not change after its first use.
 */
import { byWord } from '@/foundation/by-word';

/** How the code of one family of languages is told apart. Absent fields are false or empty. */
export interface Grammar {
  /**
   * Each runs to the end of its line. A "#" counts only at the start of the code or after white
   * space, so `a#b` holds no comment.
   */
  lineComments?: readonly string[];
  /**
   * The first closing mark ends a block, so blocks do not nest; one left open runs to the end of
   * the code.
   */
  blockComments?: readonly (readonly [open: string, close: string])[];
  /** Open a string that ends with the line at the latest. */
  quotes?: string;
  /**
   * Each character here opens a string that may cross lines and, left open, runs to the end of the
   * code.
   */
  multilineQuotes?: string;
  /**
   * Three equal quotes open a string that the same three close. The rule is tried before `quotes`,
   * which would read `"""` as an empty string and the start of another.
   */
  tripleQuotes?: boolean;
  /** A single quote opens no more than one character, as in Rust, where it also begins a lifetime. */
  shortSingleQuote?: boolean;
  /**
   * Looked up before `constants`, but not for a word after a single point: `map.delete` keeps
   * `delete` plain. With `anyCase` the words here must be in lower case, as only the word from the
   * code is lowered.
   */
  keywords: ReadonlySet<string>;
  /**
   * These take the tone of numbers. A word in both sets is a keyword, as `super` is in the family
   * of C.
   */
  constants: ReadonlySet<string>;
  /** Capitalised words are types, and words before a parenthesis are calls. */
  capitalTypes?: boolean;
  /** "@name" is a keyword. */
  atNames?: boolean;
  /** "$name" is a variable, and the first word of a command a type. */
  dollarVariables?: boolean;
  /** A string before a colon is a key. */
  keyStrings?: boolean;
  /** A word that begins a line before a colon is a key. */
  lineKeys?: boolean;
  /**
   * Between tags only comments and tag names are coloured; strings, numbers and attribute names
   * count inside a tag alone.
   */
  markup?: boolean;
  /** Keywords match in any letter case. */
  anyCase?: boolean;
}

/**
 * The filter drops the empty pieces that the line break and indentation at the start of a template
 * leave, so blank text gives an empty set.
 */
const words = (text: string): ReadonlySet<string> => new Set(text.split(/\s+/).filter(Boolean));

const NONE = words('');
/**
 * Shared by the families of JavaScript, Python and C, so a word added for one is coloured in all
 * three.
 */
const CONSTANTS = words('true false null undefined nil None True False NaN Infinity this self super');
/**
 * Without `as const` the inner pair would widen to an array of strings, which `blockComments` does
 * not accept.
 */
const C_COMMENTS = { lineComments: ['//'], blockComments: [['/*', '*/']] } as const;

/**
 * Names are parted by spaces and written in lower case, because `grammarFor` lowers what it looks
 * up.
 */
const FAMILIES: [languages: string, grammar: Grammar][] = [
  [
    'js javascript jsx mjs cjs ts typescript tsx mts',
    {
      ...C_COMMENTS,
      quotes: `"'`,
      multilineQuotes: '`',
      capitalTypes: true,
      atNames: true,
      constants: CONSTANTS,
      keywords: words(`
        abstract as async await break case catch class const continue debugger declare default delete do else enum
        export extends finally for from function get if implements import in infer instanceof interface is keyof let
        namespace new of package private protected public readonly return satisfies set static switch throw try type
        typeof var void while with yield`),
    },
  ],
  [
    'py python python3',
    {
      lineComments: ['#'],
      quotes: `"'`,
      tripleQuotes: true,
      capitalTypes: true,
      atNames: true,
      constants: CONSTANTS,
      keywords: words(`
        and as assert async await break class continue def del elif else except finally for from global if import in is
        lambda match case nonlocal not or pass raise return try while with yield print`),
    },
  ],
  [
    'sh bash zsh shell console fish powershell ps1 pwsh shellscript terminal',
    {
      lineComments: ['#'],
      quotes: `"'`,
      dollarVariables: true,
      constants: words('true false'),
      keywords: words(`
        if then else elif fi for while until do done case esac in function return local export readonly set unset shift
        exit source alias echo cd sudo`),
    },
  ],
  [
    'json jsonc json5',
    { ...C_COMMENTS, quotes: '"', keyStrings: true, constants: words('true false null'), keywords: NONE },
  ],
  [
    'yaml yml',
    {
      lineComments: ['#'],
      quotes: `"'`,
      lineKeys: true,
      constants: words('true false null yes no on off'),
      keywords: NONE,
    },
  ],
  [
    'css scss sass less',
    {
      blockComments: [['/*', '*/']],
      quotes: `"'`,
      atNames: true,
      constants: NONE,
      keywords: words('important media import keyframes supports layer container from to and not only'),
    },
  ],
  [
    'html htm xml svg xhtml vue',
    { blockComments: [['<!--', '-->']], quotes: `"'`, markup: true, constants: NONE, keywords: NONE },
  ],
  [
    'c h cpp c++ cc hpp cs csharp java kotlin kt kts scala dart php objc objective-c',
    {
      ...C_COMMENTS,
      quotes: `"'`,
      tripleQuotes: true,
      capitalTypes: true,
      atNames: true,
      constants: CONSTANTS,
      keywords: words(`
        auto break case catch char class const constexpr continue default delete do double else enum explicit extends
        extern final finally float for friend goto if implements import inline instanceof int interface internal long
        namespace new operator override package private protected public register return short signed sizeof static
        struct super switch synchronized template throw throws try typedef typename union unsigned using var virtual
        void volatile while fun val when object companion data sealed lateinit suspend async await is as in out where
        yield string bool byte sbyte uint ulong ushort decimal readonly ref params lock event delegate dynamic let late
        required`),
    },
  ],
  [
    'rs rust',
    {
      ...C_COMMENTS,
      quotes: `"'`,
      shortSingleQuote: true,
      capitalTypes: true,
      constants: words('true false None Some Ok Err'),
      keywords: words(`
        as async await break const continue crate dyn else enum extern fn for if impl in let loop match mod move mut pub
        ref return self Self static struct super trait type unsafe use where while i8 i16 i32 i64 i128 isize u8 u16 u32
        u64 u128 usize f32 f64 bool char str`),
    },
  ],
  [
    'go golang',
    {
      ...C_COMMENTS,
      quotes: `"'`,
      multilineQuotes: '`',
      capitalTypes: true,
      constants: words('true false nil'),
      keywords: words(`
        break case chan const continue default defer else fallthrough for func go goto if import interface map package
        range return select struct switch type var bool byte complex64 complex128 error float32 float64 int int8 int16
        int32 int64 rune string uint uint8 uint16 uint32 uint64 uintptr any iota`),
    },
  ],
  [
    'swift',
    {
      ...C_COMMENTS,
      quotes: '"',
      tripleQuotes: true,
      capitalTypes: true,
      atNames: true,
      constants: words('true false nil self Self super'),
      keywords: words(`
        actor associatedtype async await break case catch class continue default defer deinit do else enum extension
        fallthrough fileprivate final for func guard if import in init inout internal is lazy let mutating nonmutating
        open operator override private protocol public repeat rethrows return some static struct subscript switch throw
        throws try typealias var weak where while any`),
    },
  ],
  [
    'sql',
    {
      lineComments: ['--'],
      blockComments: [['/*', '*/']],
      quotes: `'"`,
      anyCase: true,
      constants: words('true false null'),
      keywords: words(`
        select from where and or not insert into values update set delete create table drop alter add index primary key
        foreign references join left right inner outer full on group by order having limit offset as distinct union all
        case when then else end is null like in between exists returning with view default unique check constraint begin
        commit rollback asc desc count sum avg min max`),
    },
  ],
];

/**
 * Leads from each name to the grammar of its family, so `tsx` and `javascript` share one
 * description.
 */
const byLanguage = byWord(FAMILIES);

/** Takes what stands after a fence: the language, and perhaps more. */
export function grammarFor(language: string | undefined): Grammar | undefined {
  // Keeps what stands before the first blank or brace: `TSX title` gives `TSX`, and `js{2}` gives
  // `js`. The pattern also matches nothing at all, so a missing language becomes an empty name
  // instead of failing.
  const name = /^[^\s{]*/.exec(language?.trim() ?? '')?.[0] ?? '';
  // An unlisted name gives undefined, for which `codeRuns` answers null.
  return byLanguage.get(name.toLowerCase());
}
