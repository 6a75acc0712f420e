import { FileProblem } from '@/foundation/file-kinds/limits';

import { filledColumns, readComponents, unescapeValue, type Component } from './content-lines';
import type { SheetsContent } from './contents';
import { readInTime } from './read-in-time';

/** After the name: the property of each column, and what stands between its pieces and between several of it. */
const COLUMNS = [
  ['Organization', 'ORG', ', ', ', '],
  ['Title', 'TITLE', ' ', ', '],
  ['Phone', 'TEL', ' ', ', '],
  ['Email', 'EMAIL', ' ', ', '],
  ['Address', 'ADR', ', ', '; '],
  ['Website', 'URL', ' ', ', '],
  ['Notes', 'NOTE', ' ', ' '],
] as const;

const valuesOf = ({ lines }: Component, property: string) => lines.filter(({ name }) => name === property).map(({ value }) => value);

function nameOf(card: Component): string {
  const whole = unescapeValue(valuesOf(card, 'FN')[0]?.trim() ?? '');
  if (whole) return whole;
  const [family = '', given = ''] = valuesOf(card, 'N')[0]?.split(';') ?? [];
  return unescapeValue(`${given} ${family}`.trim());
}

const cardRow = (card: Component) => [
  nameOf(card),
  ...COLUMNS.map(([, property, between, betweenLines]) =>
    valuesOf(card, property)
      .map((value) =>
        unescapeValue(value)
          .split(';')
          .map((piece) => piece.trim())
          .filter(Boolean)
          .join(between),
      )
      .filter(Boolean)
      .join(betweenLines),
  ),
];

function* contactSheet(text: string): Generator<void, SheetsContent> {
  if (!/BEGIN:VCARD/i.test(text)) throw new FileProblem('damaged', 'Not a contact card.');
  const cards = yield* readComponents(text, ['VCARD'], ['FN', 'N', ...COLUMNS.map(([, property]) => property)]);
  if (cards.length === 0) throw new FileProblem('empty');
  return { view: 'sheets', sheets: [filledColumns('Contacts', ['Name', ...COLUMNS.map(([title]) => title)], cards.map(cardRow))] };
}

export const readContacts = (text: string): Promise<SheetsContent> => readInTime(contactSheet(text));
