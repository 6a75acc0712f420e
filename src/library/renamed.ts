import { describeFile } from '@/foundation/file-kinds/describe-file';
import { extensionOf } from '@/foundation/file-kinds/paths';

import type { LibraryItem } from './item';

/** Unlike the end of "Report v1.2". */
const SOME_ENDING = /\.[a-z][a-z\d]{0,4}$/i;

/**
 * The name that an item gets when the person types this one. Where nothing but the old one's ending says what a file is,
 * it stays, unless they have typed another.
 */
export function renamed(item: LibraryItem, typed: string): string {
  if (item.kind !== 'file' || extensionOf(item.name) === '') return typed;
  const readAs = (name: string, type: string) => JSON.stringify({ ...describeFile({ name, type }), label: '' });
  const saysMore = SOME_ENDING.test(typed) || readAs(typed, '') !== readAs('', '');
  if (saysMore || readAs(typed, item.type) === readAs(item.name, item.type)) return typed;
  return typed + item.name.slice(item.name.lastIndexOf('.'));
}
