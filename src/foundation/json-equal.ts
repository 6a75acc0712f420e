/** Whether two values made of records, lists and plain values are the same. The order of fields doesn't matter. */
export function jsonEqual(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || one === null || other === null) return false;
  if (Array.isArray(one) || Array.isArray(other)) {
    if (!Array.isArray(one) || !Array.isArray(other) || one.length !== other.length) return false;
    return one.every((item, index) => jsonEqual(item, other[index]));
  }
  const fields = Object.keys(one);
  return fields.length === Object.keys(other).length && fields.every((field) => sameField(one, other, field));
}

const sameField = (one: object, other: object, field: string) =>
  Object.hasOwn(other, field) && jsonEqual(one[field as never], other[field as never]);
