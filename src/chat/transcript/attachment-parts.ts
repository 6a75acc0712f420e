import { isNamedAt } from '@/message/mentions';
import type { ChatAttachment } from '@/message/message';

/** A piece of a message that names one of its attachments. */
interface AttachmentTag {
  text: string;
  /** The attachment's place in the message. */
  index: number;
}

type Named = Pick<ChatAttachment, 'name' | 'type'>;

const MAY_NAME_A_FILE = /(?:^|\s)@\S|@Image /;
/** "@Image 2" names the second picture. */
const NUMBERED_PICTURE = /^@Image ([1-9]\d*)(?!\w)/;

export const namesAFile = (text: string) => MAY_NAME_A_FILE.test(text);

/** Cuts a message's words into plain text and the attachments that they name. */
export function attachmentParts(text: string, attachments: readonly Named[]): (string | AttachmentTag)[] {
  if (!text) return [];
  if (attachments.length === 0 || !namesAFile(text)) return [text];
  const tagAt = createTagFinder(text, attachments);
  const parts: (string | AttachmentTag)[] = [];
  let end = 0;
  for (let at = text.indexOf('@'); at >= 0; at = text.indexOf('@', Math.max(at + 1, end))) {
    const tag = tagAt(at);
    if (!tag) continue;
    if (at > end) parts.push(text.slice(end, at));
    parts.push(tag);
    end = at + tag.text.length;
  }
  if (end < text.length) parts.push(text.slice(end));
  return parts;
}

function createTagFinder(text: string, attachments: readonly Named[]) {
  const names = attachments
    .map(({ name }, index) => ({ name: name.toLowerCase(), length: name.length, index }))
    .filter(({ length }) => length > 0)
    .sort((one, other) => other.length - one.length);
  const pictures = attachments.flatMap(({ type }, index) => (type.startsWith('image/') ? [index] : []));

  const named = (at: number): AttachmentTag | undefined => {
    const found = names.find(({ name, length }) => isNamedAt(text, at, name, length));
    return found && { text: text.slice(at, at + 1 + found.length), index: found.index };
  };
  const numbered = (at: number): AttachmentTag | undefined => {
    const found = NUMBERED_PICTURE.exec(text.slice(at, at + 24));
    const index = pictures[Number(found?.[1]) - 1];
    return found && index !== undefined ? { text: found[0], index } : undefined;
  };

  return (at: number) => {
    const before = text.charAt(at - 1);
    if (/^\s?$/.test(before)) return named(at) ?? numbered(at);
    return /[\w@]/.test(before) ? undefined : numbered(at);
  };
}
