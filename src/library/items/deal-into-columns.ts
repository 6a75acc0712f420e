/** Gives each item, in turn, to the column that is the shortest so far. */
export function dealIntoColumns<Item>(items: readonly Item[], heightOf: (item: Item) => number, count: number): Item[][] {
  const columns = Array.from({ length: Math.max(1, count) }, () => ({ items: [] as Item[], height: 0 }));
  for (const item of items) {
    const shortest = columns.reduce((best, column) => (column.height < best.height ? column : best));
    shortest.items.push(item);
    shortest.height += heightOf(item);
  }
  return columns.map((column) => column.items);
}
