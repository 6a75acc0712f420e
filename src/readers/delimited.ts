/** Reads rows of cells, such as those of a CSV file. Cells in quotes may hold separators and line breaks. */
export function parseDelimited(text: string, separator = ',', most = Infinity): string[][] {
  const rows: string[][] = [];
  let row: string[] = [];
  let cell = '';
  let isQuoted = false;

  const endRow = () => {
    row.push(cell);
    if (row.length > 1 || cell !== '') rows.push(row);
    row = [];
    cell = '';
  };

  for (let at = 0; at < text.length && rows.length < most; at++) {
    const sign = text[at]!;
    if (isQuoted) {
      if (sign !== '"') cell += sign;
      else if (text[at + 1] === '"') {
        cell += '"';
        at++;
      } else isQuoted = false;
    } else if (sign === '"' && cell === '') isQuoted = true;
    else if (sign === separator) {
      row.push(cell);
      cell = '';
    } else if (sign === '\n' || sign === '\r') {
      if (sign === '\r' && text[at + 1] === '\n') at++;
      endRow();
    } else cell += sign;
  }
  if (rows.length < most && (cell !== '' || row.length > 0)) endRow();
  return rows;
}

/** A first line that tells spreadsheets what stands between the cells, and is none of the rows. */
const TOLD = /^"?sep=(.)"?(?:\r?\n|$)/i;

export function rowsOfText(text: string, isTabbed: boolean, most: number): string[][] {
  const [line = '', told] = TOLD.exec(text) ?? [];
  const rest = text.slice(line.length);
  return parseDelimited(rest, told ?? (isTabbed ? '\t' : separatorIn(rest)), most);
}

/** Where a comma is the sign before decimals, another one stands between cells. */
const SEPARATORS = [';', '\t', ','];
const LOOKED_AT = 20;

/** What stands between the cells of a CSV file: the sign that gives most of its first rows the same number of them. */
export function separatorIn(text: string): string {
  const evenRows = (separator: string) => {
    const widths = parseDelimited(text, separator, LOOKED_AT).map((row) => row.length);
    return Math.max(0, ...widths.map((width) => (width > 1 ? widths.filter((other) => other === width).length : 0)));
  };
  const counts = SEPARATORS.map(evenRows);
  const most = Math.max(...counts);
  return most === 0 ? ',' : SEPARATORS[counts.indexOf(most)]!;
}
