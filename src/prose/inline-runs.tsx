import type { Token, Tokens } from 'marked';
import type { ReactNode } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';

import { TextLink } from '@/controls/text-link';
import { decodeReferences } from '@/foundation/character-references';
import { usePicturePresenter, type ViewerImage } from '@/media/picture-viewer';
import { unbroken } from '@/platform/styles';

import type { FadeFrame } from './fade-clock';
import { FadeRun } from './fade-run';
import { Favicon } from './favicon';
import { FileChip } from './file-chip';
import { afterFileTag } from './file-mentions';
import type { Inks } from './inks';
import { InlineCode } from './inline-code';
import { InlineIcon } from './inline-icon';
import { stripTags } from './lexer/markup';
import { softBreaks } from './markup-text';
import type { ProseFile, ProseFiles } from './prose-files';
import { faviconHost } from './sources';
import { codeSpanShape, shape, type TextRole } from './text-shapes';

/** One way through the inline tokens of a text while it is drawn. */
interface InlineWalk {
  ink: Inks;
  role: TextRole;
  /** Characters drawn so far; an icon and the blank after it count as two. */
  offset: number;
  fade: FadeFrame | null;
  files: ProseFiles | null;
  /** The names that `files` did not know, in order. */
  unknown: string[];
  linkColor?: string;
  /** A file chip was drawn last. */
  afterTag: boolean;
  /** The text that comes next. */
  next: string;
  /** The same of whatever comes next. */
  nextWords: string;
  /** The lines of the text are meant as they stand. */
  ownLines?: boolean;
  /** How many of its first signs are drawn already. */
  drawn: number;
  inLink: boolean;
}

export const inlineWalk = (
  ink: Inks,
  role: TextRole,
  fade: FadeFrame | null = null,
  files: ProseFiles | null = null,
): InlineWalk => ({ ink, role, fade, files, offset: 0, unknown: [], afterTag: false, next: '', nextWords: '', drawn: 0, inLink: false });

/** Longer code would make a pill that cannot break at the end of a line. */
const PILL_LENGTH = 18;

const ICON_LENGTH = 2;

export function renderInline(tokens: readonly Token[] | undefined, walk: InlineWalk, prefix = 'i'): ReactNode[] {
  return (tokens ?? []).map((token, index, { [index + 1]: next }) => {
    walk.next = next?.type === 'text' ? next.raw : '';
    // Bold words at the start of a line name what follows, as a point does.
    walk.nextWords = next?.type === 'strong' ? '•' : next && 'text' in next ? next.text : '';
    return renderToken(token as Tokens.Generic, walk, `${prefix}.${index}`);
  });
}

function renderToken(token: Tokens.Generic, walk: InlineWalk, key: string): ReactNode {
  const { ink } = walk;
  const children = () => renderInline(token.tokens, walk, key);
  switch (token.type) {
    case 'text':
      return token.tokens ? children() : plainRun(softBreaks(decodeReferences(token.text), walk.nextWords, walk.ownLines), walk, key);
    case 'escape':
      return plainRun(token.text, walk, key);
    case 'strong':
      return (
        <Text key={key} style={shape.strong}>
          {children()}
        </Text>
      );
    case 'em':
      return (
        <Text key={key} style={shape.em}>
          {children()}
        </Text>
      );
    case 'del':
      return (
        <Text key={key} style={ink.del}>
          {children()}
        </Text>
      );
    case 'codespan':
      return codeSpan(token.text, walk, key);
    case 'br':
      return plainRun('\n', walk, key);
    case 'link':
      return link(token as Tokens.Link, walk, key);
    case 'image':
      return pictureLink(token as Tokens.Image, walk, key);
    case 'html':
      return plainRun(stripTags(token.text), walk, key);
    case 'checkbox':
      return null;
    default:
      return token.tokens ? children() : plainRun(token.raw, walk, key);
  }
}

function plainRun(source: string, walk: InlineWalk, key: string): ReactNode {
  const text = walk.afterTag ? afterFileTag(source).slice(walk.drawn) : source;
  walk.afterTag = false;
  const start = walk.offset;
  walk.offset += text.length;
  return walk.fade?.note(text, start) ? <FadeRun key={key} frame={walk.fade} text={text} offset={start} /> : text;
}

/** The file that a link target or code span stands for; a name that is not known is kept to be looked up. */
function findFile(target: string, walk: InlineWalk) {
  const file = walk.files?.find(target);
  if (walk.files && !file) walk.unknown.push(target);
  return file;
}

function codeSpan(text: string, walk: InlineWalk, key: string) {
  const { ink, role, inLink } = walk;
  const file = findFile(text, walk);
  if (file) return fileTag(file, walk, key);

  const run = plainRun(text, walk, key);
  const isPill =
    !inLink && role !== 'head' && role !== 'cell' && text.length <= PILL_LENGTH && !/[\r\n\t]/.test(text);
  return isPill ? (
    <InlineCode key={key} role={role}>
      {run}
    </InlineCode>
  ) : (
    <Text key={key} style={[codeSpanShape(role), ink.codeSpan]}>
      {run}
    </Text>
  );
}

function link({ href, tokens }: Tokens.Link, walk: InlineWalk, key: string) {
  const isSite = walk.linkColor === undefined && faviconHost(href) !== null;
  const file = isSite ? undefined : findFile(href, walk);
  if (file) return fileTag(file, walk, key);

  if (isSite) walk.offset += ICON_LENGTH;
  const words = withinLink(walk, () => renderInline(tokens, walk, key));
  if (!isSite) {
    return (
      <TextLink key={key} url={href} style={linkStyle(walk)}>
        {words}
      </TextLink>
    );
  }
  // The line stands under the words alone.
  return (
    <TextLink key={key} url={href}>
      <Text selectable={false} style={unbroken}>
        <InlineIcon role={walk.role}>{(size) => <Favicon url={href} size={size} />}</InlineIcon>
        {'\u00a0'}
      </Text>
      <Text style={linkStyle(walk)}>{words}</Text>
    </TextLink>
  );
}

/** A picture among words shows as a link that opens it. */
function pictureLink({ href, text }: Tokens.Image, walk: InlineWalk, key: string) {
  const words = withinLink(walk, () => plainRun(text || 'Image', walk, key));
  return (
    <PictureLink key={key} style={linkStyle(walk)} url={href} caption={text || undefined}>
      {words}
    </PictureLink>
  );
}

function withinLink<T>(walk: InlineWalk, draw: () => T): T {
  const { inLink } = walk;
  walk.inLink = true;
  const drawn = draw();
  walk.inLink = inLink;
  return drawn;
}

const linkStyle = ({ ink, linkColor }: InlineWalk): StyleProp<TextStyle> => [
  ink.link,
  linkColor !== undefined && { color: linkColor, textDecorationColor: linkColor },
];

interface PictureLinkProps extends ViewerImage {
  style: StyleProp<TextStyle>;
  children: ReactNode;
}

function PictureLink({ url, caption, style, children }: PictureLinkProps) {
  const present = usePicturePresenter();
  if (!present) return children;
  return (
    <TextLink url={url} style={style} onPress={() => present([{ url, caption }])}>
      {children}
    </TextLink>
  );
}

/** Signs that belong to the word before them. */
const CLOSING = /^[.,:;!?)\]}%\u2019\u201d\u2026\u3001\u3002\u300d\uff01\uff09\uff0c\uff1a\uff1b\uff1f]+/;

function fileTag(file: ProseFile, walk: InlineWalk, key: string) {
  const [signs = ''] = CLOSING.exec(walk.next) ?? [];
  walk.afterTag = true;
  walk.drawn = signs.length;
  walk.offset += ICON_LENGTH;
  walk.fade?.note(file.label, walk.offset);
  walk.offset += file.label.length + signs.length;
  const chip = walk.files && <FileChip key={key} file={file} files={walk.files} role={walk.role} />;
  // A browser would break the line between a chip and a full stop.
  return signs ? (
    <Text key={key} style={unbroken}>
      {chip}
      {signs}
    </Text>
  ) : (
    chip
  );
}
