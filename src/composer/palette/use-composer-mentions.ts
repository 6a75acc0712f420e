/*
 * Works out which installed items and attachments a draft can mention, and where its text mentions
 * them. Pictures, installed items within reach and the remaining attachments are joined, reduced
 * to distinct names and passed through a keeper. The resulting targets then split the text into
 * ranges, and the image tags are picked out of those.
 */
import { useMemo, useState } from 'react';

import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { SentMentions } from '@/foundation/backend/message-parts';
import {
  distinctByName,
  mentionRanges,
  sentMentions,
  splitMentionSegments,
  withinReach,
} from '@/message/mentions';
import type { MentionTarget } from '@/store/mentionables';
import { createTargetKeeper } from '@/store/target-keeper';
import { useMentionables } from '@/store/use-mentionables';

import { imageTargets, isImageTag, type ImageTag } from '../image-tags';

export type MentionReach = Parameters<typeof withinReach>[1];

export interface MentionRange {
  start: number;
  end: number;
  mention: MentionTarget;
}

interface Options {
  text: string;
  attachments: readonly DraftAttachment[];
  reach: MentionReach;
}

/** Everything that the message can name, and what it names. */
export function useComposerMentions({ text, attachments, reach }: Options) {
  const installed = useMentionables();
  // The initializer runs once, so a single keeper sees the lists of successive renders.
  const [keep] = useState(createTargetKeeper);

  const images = useMemo(() => imageTargets(attachments), [attachments]);
  const found = useMemo(
    () => distinctByName([...images, ...withinReach(installed, reach), ...fileTargets(attachments, images)]),
    [images, installed, reach, attachments],
  );
  const targets = keep(found);
  const ranges: readonly MentionRange[] = useMemo(
    () => mentionRanges(splitMentionSegments(text, targets)),
    [text, targets],
  );
  const tags = useMemo(() => ranges.filter((range): range is MentionRange & ImageTag => isImageTag(range)), [ranges]);

  return {
    targets,
    images,
    ranges,
    /** The pictures among them. */
    tags,
    // Takes the text as an argument, so it can differ from the draft, but matches it against this
    // render's targets.
    sentWith: (sent: string): SentMentions => sentMentions(sent, targets),
  };
}

/** The attachments that are not offered as pictures. */
function fileTargets(attachments: readonly DraftAttachment[], images: readonly MentionTarget[]): MentionTarget[] {
  // Image targets carry a prefixed id: attachment "a7" is left out here if "image:a7" is among
  // them. Attachments still being prepared are left out too.
  const pictures = new Set(images.map(({ id }) => id));
  return attachments
    .filter(({ id, status }) => status !== 'preparing' && !pictures.has(`image:${id}`))
    .map(({ id, name, type, picture, uri }) => ({
      id: `file:${id}`,
      kind: 'file',
      name,
      description: picture ? 'Attached image' : 'Attached file',
      fileType: type,
      ...(picture && { previewUrl: uri }),
    }));
}
