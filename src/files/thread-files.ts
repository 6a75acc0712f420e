/*
 * Walks a thread's messages once and gathers what people sent and what replies painted, wrote or
 * built. Attachments come from user messages, the rest from the phases of the other messages. The
 * count, the viewer's list and a picture's place in that list are all worked out from the
 * ThreadFiles that results, with painted pictures ahead of sent ones.
 */
import type { ViewerImage } from '@/media/picture-viewer';
import { artifactIdToRead, documentMaking, type ArtifactDescription } from '@/message/artifacts';
import type { ChatAttachment, ChatMessage } from '@/message/message';
import type { PhaseOf } from '@/message/phases';

/** Something that replies wrote or built, listed where it first appears. */
export interface MadeFile {
  id: string;
  type: 'document' | 'html';
  /**
   * Trimmed, and empty when the phase gave none.
   */
  title: string;
  /** What it seems to be, until its record has come. */
  expected: ArtifactDescription['kind'];
}

interface GeneratedImage {
  id: string;
  url: string;
  prompt?: string;
}

export type SentFile = ChatAttachment & { url: string };

/** Everything that a thread's messages hold or made. */
export interface ThreadFiles {
  visuals: MadeFile[];
  documents: MadeFile[];
  images: GeneratedImage[];
  attachments: SentFile[];
}

/**
 * An attachment without an address can't be opened or shown, so it is left out, and the type then
 * promises a `url`.
 */
const isStored = (attachment: ChatAttachment): attachment is SentFile => Boolean(attachment.url);

export function collectThreadFiles(messages: readonly ChatMessage[]): ThreadFiles {
  const files: ThreadFiles = { visuals: [], documents: [], images: [], attachments: [] };
  // Shared by documents and pages across all messages. An id that comes again, as in a later edit,
  // adds nothing, so the first title and place stand.
  const seen = new Set<string>();
  for (const message of messages) {
    if (message.role === 'user') {
      files.attachments.push(...(message.attachments ?? []).filter(isStored));
      continue;
    }
    message.phases.forEach((phase, index) => {
      if (phase.kind === 'image') {
        const prompt = phase.prompt?.trim();
        // The index counts phases of every kind, so the id of the first image in the second phase
        // of message 'r' is 'r:1:0'. A blank prompt is left off, and the viewer then shows no
        // caption.
        phase.images?.forEach((url, place) =>
          files.images.push({ id: `${message.id}:${index}:${place}`, url, ...(prompt && { prompt }) }),
        );
      } else if (phase.kind === 'document' || phase.kind === 'html') {
        const id = artifactIdToRead(phase);
        // Ends the work on this phase only; the loop goes on with the next one. An id is marked as
        // seen only once it is listed, so a phase that gives no id doesn't block a later one.
        if (!id || seen.has(id)) return;
        seen.add(id);
        (phase.kind === 'html' ? files.visuals : files.documents).push(madeFile(id, phase));
      }
    });
  }
  return files;
}

function madeFile(id: string, phase: PhaseOf<'document'> | PhaseOf<'html'>): MadeFile {
  const title = phase.title?.trim() ?? '';
  if (phase.kind === 'html') return { id, type: 'html', title, expected: phase.mode === 'inline' ? 'visual' : 'page' };
  return { id, type: 'document', title, expected: documentMaking(phase) };
}

export const countThreadFiles = (files: ThreadFiles) =>
  files.visuals.length + files.documents.length + files.images.length + files.attachments.length;

/**
 * viewerImages and sentPictureIndex both filter with this, which keeps the index in step with the
 * list. The index is found by object identity, so the attachment has to come from the same
 * ThreadFiles and be a picture.
 */
export const isPictureFile = ({ type }: { type: string }) => /^image\//i.test(type);

/** All pictures of a thread, as the picture viewer turns them over. */
export const viewerImages = ({ images, attachments }: ThreadFiles): ViewerImage[] => [
  ...images.map(({ url, prompt }) => (prompt ? { url, caption: prompt } : { url })),
  ...attachments.filter(isPictureFile).map(({ url, name }) => ({ url, caption: name })),
];

/** The place of a sent picture among them. */
export const sentPictureIndex = ({ images, attachments }: ThreadFiles, attachment: SentFile) =>
  images.length + attachments.filter(isPictureFile).indexOf(attachment);
