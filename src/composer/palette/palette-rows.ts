import IconBuildingStore from '@tabler/icons-react-native/IconBuildingStore';
import IconPaperclip from '@tabler/icons-react-native/IconPaperclip';
import IconPhoto from '@tabler/icons-react-native/IconPhoto';

import type { IconPair } from '@/foundation/icon';
import { scoreSearchable, searchable, type Searchable } from '@/foundation/score-text';
import type { MentionTarget } from '@/store/mentionables';

import type { Trigger } from '../draft-edits';

/** A line of the list that "@" and "/" open. */
export interface PaletteRow {
  id: string;
  title: string;
  description?: string;
  /** What it is also found by. */
  keywords: string;
  glyph?: IconPair;
  target?: MentionTarget;
  /** Takes the place of what was typed; empty for a command. */
  insert: string;
  run?: () => void;
}

export interface PaletteActions {
  onAddPhotos: () => void;
  onAddFiles: () => void;
  /** Without it there is no store to browse. */
  onBrowseStore: () => void;
}

const KEYWORDS: Readonly<Record<MentionTarget['kind'], string>> = {
  app: 'app integration plugin',
  server: 'server mcp integration plugin',
  skill: 'skill',
  'own-skill': 'skill',
  file: 'file attachment',
};

/** A row stays the same as long as its target does. */
const rows = new WeakMap<MentionTarget, PaletteRow>();

export function mentionRow(target: MentionTarget): PaletteRow {
  const known = rows.get(target);
  if (known) return known;
  const { id, name, description, kind } = target;
  const row: PaletteRow = {
    id: `mention:${id}`,
    title: name,
    ...(description && { description }),
    keywords: KEYWORDS[kind],
    target,
    insert: `@${name}`,
  };
  rows.set(target, row);
  return row;
}

const commands = ({ onAddPhotos, onAddFiles }: PaletteActions): PaletteRow[] => [
  {
    id: 'add-photos',
    title: 'Add photos',
    description: 'From your library',
    keywords: 'attach upload image picture camera roll',
    glyph: { sf: 'photo.on.rectangle', fallback: IconPhoto },
    insert: '',
    run: onAddPhotos,
  },
  {
    id: 'add-files',
    title: 'Add files',
    description: 'From this device',
    keywords: 'attach upload document pdf',
    glyph: { sf: 'paperclip', fallback: IconPaperclip },
    insert: '',
    run: onAddFiles,
  },
];

const browse = (run: () => void): PaletteRow => ({
  id: 'browse-store',
  title: 'Browse the store',
  description: 'Apps and skills',
  keywords: 'integrations plugins apps skills install connect',
  glyph: { sf: 'storefront', fallback: IconBuildingStore },
  insert: '',
  run,
});

/** A query of fewer letters is only looked for in titles. */
const KEYWORDS_FROM = 3;
const KEYWORD_WEIGHT = 0.75;

/** What is offered for what was typed, the best first. The way to the store comes last. */
export function paletteRows(
  { char, query }: Pick<Trigger, 'char' | 'query'>,
  targets: readonly MentionTarget[],
  actions: PaletteActions,
): PaletteRow[] {
  const mentions = targets.map(mentionRow);
  const candidates = char === '/' ? [...commands(actions), ...mentions] : mentions;
  const store = browse(actions.onBrowseStore);
  if (query === '') return [...candidates, store];

  const sought = searchable(query);
  const score = (row: PaletteRow) => scoreRow(row, sought, query.length >= KEYWORDS_FROM);
  const found = candidates.map((row) => ({ row, score: score(row) })).filter((each) => each.score > 0);
  const best = found.sort((one, other) => other.score - one.score).map(({ row }) => row);
  return score(store) > 0 ? [...best, store] : best;
}

/** The texts of a row as they are compared, made ready once for all keys. */
const compared = new WeakMap<PaletteRow, { title: Searchable; keywords: Searchable }>();

function comparedTexts(row: PaletteRow) {
  const known = compared.get(row);
  if (known) return known;
  const texts = { title: searchable(row.title), keywords: searchable(row.keywords) };
  compared.set(row, texts);
  return texts;
}

function scoreRow(row: PaletteRow, sought: Searchable, byKeywords: boolean): number {
  const { title, keywords } = comparedTexts(row);
  const byTitle = scoreSearchable(title, sought);
  return byKeywords ? Math.max(byTitle, KEYWORD_WEIGHT * scoreSearchable(keywords, sought)) : byTitle;
}
