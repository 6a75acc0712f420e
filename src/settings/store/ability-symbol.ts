/** Symbols for what an app can do: first for searches, then for what it is about, then for what it does with it. */
const TABLES: readonly Readonly<Record<string, string>>[] = [
  { magnifyingglass: 'search find query lookup resolve' },
  {
    envelope: 'email mail inbox newsletter',
    tag: 'label tag category',
    paperclip: 'attachment',
    'doc.text': 'draft document doc file page note pdf source',
    'person.2': 'contact people member participant team group',
    person: 'user profile account person',
    number: 'channel',
    'bubble.left': 'message comment conversation chat thread reply dm',
    bell: 'reminder notification alert',
    'face.smiling': 'emoji reaction',
    calendar: 'event calendar meeting schedule',
    tablecells: 'database table row record sheet',
    'chevron.left.forwardslash.chevron.right': 'repository repo code commit branch library package',
    checklist: 'task todo issue ticket',
    link: 'link url unfurl',
    photo: 'image photo picture',
    folder: 'folder directory drive',
    phone: 'call',
    creditcard: 'payment invoice charge subscription',
    mappin: 'location place map',
    star: 'star favorite',
    pin: 'pin',
  },
  {
    'plus.circle': 'add create new insert make',
    trash: 'delete remove trash clear',
    pencil: 'update edit modify rename set change customize',
    'list.bullet': 'list',
    eye: 'get fetch read retrieve view show',
    'arrow.up.circle': 'upload import',
    'arrow.down.circle': 'download export',
    'arrow.left.arrow.right': 'move transfer',
    'doc.on.doc': 'copy duplicate clone',
    archivebox: 'archive',
    paperplane: 'share invite send post publish',
  },
];

/**
 * Each table is turned inside out, from a symbol with its words to a map from each word to its
 * symbol, so that "mail" leads straight to "envelope". The order of the tables stays, as the
 * search below depends on it.
 */
const SYMBOLS = TABLES.map(
  (table) => new Map(Object.entries(table).flatMap(([symbol, words]) => words.split(' ').map((word) => [word, symbol]))),
);

/** A word, and its singular when it looks like a plural. */
function formsOf(word: string): string[] {
  // This check comes before the plain "s", which would make "repositorie" of "repositories". A
  // wrong guess does no harm: "movies" gives "movy", which no table holds.
  if (word.endsWith('ies')) return [word, `${word.slice(0, -3)}y`];
  return word.endsWith('s') ? [word, word.slice(0, -1)] : [word];
}

/** The symbol beside an ability such as "List repositories". */
export function abilitySymbol(title: string): string {
  // "List repositories" becomes list, repositories, repository. Words are split at white space
  // alone, so a comma or slash stays part of its word and keeps it from matching.
  const forms = title.toLowerCase().split(/\s+/).flatMap(formsOf);
  // An earlier table wins over an earlier word: "List repositories" finds "repository" in the
  // second table and never gets to "list" in the third.
  for (const table of SYMBOLS) {
    const found = forms.find((form) => table.has(form));
    if (found !== undefined) return table.get(found) ?? 'bolt';
  }
  // No word was known, as with "Run".
  return 'bolt';
}
