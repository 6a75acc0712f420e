/** Marks the places of values while the Markdown around them is read: what a person types is no Markdown. */
const PLACE = /\ue000(\d{6})/g;

export function createHeldValues() {
  const values: string[] = [];
  const valueAt = (index: string) => values[Number(index)] ?? '';
  return {
    /** Gives what stands for the value. It ends in a digit, as a value would end in a word. */
    hold: (value: string) => `\ue000${String(values.push(value) - 1).padStart(6, '0')}`,
    fill: (text: string) => text.replace(PLACE, (_, index: string) => valueAt(index)),
    isIn: (text: string) => text.includes('\ue000'),
    /** The words and the values of a text, one after another: each second one is a value. */
    split: (text: string) => text.split(PLACE).map((part, index) => (index % 2 === 1 ? valueAt(part) : part)),
  };
}

/** A text that holds no such mark of its own. */
export const withoutPlaces = (text: string) => text.replaceAll('\ue000', '');
