/*
 * Walks a call's arguments alongside their declared validators and throws a refusal for the first
 * fault it reports. The object check and the value check call each other down the tree, extending
 * the path as they go. They return a fault, or undefined when the value fits, and only the entry
 * point turns a fault into an error. A second walk needs no validators and refuses fields by name
 * alone, at any depth.
 */
import type { GenericValidator, PropertyValidators, Value } from 'convex/values';

type Fault = { words: string; path: string };

/** A call that no function was run for. Its words are the backend's own, since the app reads some of them. */
export class RefusedCall extends Error {}

/** Refuses arguments that are not as declared. */
export function checkArgs(fields: PropertyValidators, args: Value): void {
  const fault = objectFault(fields, args, '');
  // A fault at the top level has an empty path, so that part is left off; an extra field inside
  // `style` adds `Path: .style`.
  if (fault) throw new RefusedCall(`ArgumentValidationError: ${fault.words}${fault.path && `\n\nPath: ${fault.path}`}`);
}

/** Refuses fields as a backend does that does not know them yet, wherever they stand in the arguments. */
export function refuseFields(args: Value, refused: (field: string) => boolean): void {
  if (typeof args !== 'object' || args === null || args instanceof ArrayBuffer) return;
  for (const [name, value] of Object.entries(args)) {
    // An array's entries have its indexes as names, so those are not asked about, though its items
    // are still walked.
    if (!Array.isArray(args) && refused(name)) throw new RefusedCall(`ArgumentValidationError: ${extraField(name)}`);
    if (value !== undefined) refuseFields(value, refused);
  }
}

const extraField = (name: string) => `Object contains extra field \`${name}\` that is not in the validator.`;

/**
 * To typeof, arrays and buffers are objects too. Without these exclusions an array of one item
 * would be reported for an extra field `0`.
 */
const isRecord = (value: unknown): value is Record<string, Value> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof ArrayBuffer);

function objectFault(fields: PropertyValidators, value: Value, path: string): Fault | undefined {
  if (!isRecord(value)) return { words: 'Value does not match validator.', path };
  for (const name of Object.keys(value)) {
    // Own keys only, so an argument named `toString` is extra unless declared. Extra fields are
    // reported before missing ones.
    if (!Object.hasOwn(fields, name)) return { words: extraField(name), path };
  }
  for (const [name, validator] of Object.entries(fields)) {
    const given = value[name];
    // Only undefined counts as left out; null goes on to the field's validator.
    if (given === undefined) {
      if (validator.isOptional === 'optional') continue;
      return { words: `Object is missing the required field \`${name}\`. Consider wrapping the field validator in \`v.optional(...)\` if this is expected.`, path };
    }
    const fault = faultOf(validator, given, `${path}.${name}`);
    if (fault) return fault;
  }
  return undefined;
}

function faultOf(validator: GenericValidator, value: Value, path: string): Fault | undefined {
  const unless = (ok: boolean) => (ok ? undefined : { words: 'Value does not match validator.', path });
  switch (validator.kind) {
    case 'any':
      return undefined;
    case 'id':
    case 'string':
      return unless(typeof value === 'string');
    case 'float64':
      return unless(typeof value === 'number');
    case 'int64':
      return unless(typeof value === 'bigint');
    case 'boolean':
      return unless(typeof value === 'boolean');
    case 'null':
      return unless(value === null);
    case 'bytes':
      return unless(value instanceof ArrayBuffer);
    case 'literal':
      return unless(value === validator.value);
    case 'object':
      return objectFault(validator.fields, value, path);
    case 'array':
      if (!Array.isArray(value)) return unless(false);
      return firstFault(value.entries(), (item, index) => faultOf(validator.element, item, `${path}[${index}]`));
    case 'record':
      if (!isRecord(value)) return unless(false);
      return firstFault(Object.entries(value), (item, name) => faultOf(validator.value, item, `${path}.${name}`));
    case 'union': {
      // One member that fits is enough. For a union of null and an object with a required `text`,
      // `{}` gives "does not match" and "missing the required field", and the second is reported.
      const faults = validator.members.map((member: GenericValidator) => faultOf(member, value, path));
      // Words about a field say more than "does not match": they come from the member that was meant.
      return faults.includes(undefined) ? undefined : (faults.find((fault) => fault?.words.includes('field')) ?? unless(false));
    }
    // A plain Error, not a refusal: here the declaration is at fault, not the caller.
    default:
      throw new Error(`Arguments cannot be declared as ${validator.kind} here.`);
  }
}

function firstFault<K>(items: Iterable<[K, Value]>, faultIn: (item: Value, key: K) => Fault | undefined): Fault | undefined {
  for (const [key, item] of items) {
    const fault = faultIn(item, key);
    if (fault) return fault;
  }
  return undefined;
}
