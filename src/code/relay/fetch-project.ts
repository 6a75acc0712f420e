import { decodeText, fromBase64 } from '@/foundation/codecs';
import { record, text } from '@/foundation/readers';

import { faceOf, type ProjectFace } from './project-face';
import type { Ticket } from './ticket';

/** How a project on one of the person's computers looks. */
export interface Project {
  name: string;
  face?: ProjectFace;
  /** Its own picture as a data address, when it has no face. */
  icon?: string;
}

const PICTURES = ['png', 'jpeg', 'gif', 'webp', 'x-icon', 'svg+xml', 'avif'].map((type) => `image/${type}`);

/** What would have the phone fetch something from elsewhere while it draws the picture. */
const OUTSIDE = /(?:href|src)\s*=\s*["']?\s*(?:https?:|\/\/|file:)|url\(\s*["']?(?:https?:|\/\/|file:)|@import/i;

/** Where the relay passes files on, next to the socket's address. */
export function filesAddressOf(socket: string): string | undefined {
  const [, secure, host] = /^ws(s?):\/\/([^/?#\s]+)\/code\/?(?:[?#].*)?$/.exec(socket) ?? [];
  return host && `http${secure}://${host}/code/files`;
}

/** Asks the computer itself. */
export async function fetchProject({ url, ticket }: Ticket, projectId: string, signal: AbortSignal): Promise<Project> {
  const address = filesAddressOf(url)?.replace(/files$/, 'project-icon');
  if (!address || signal.aborted) throw new Error('Project unavailable');
  const answer = await fetch(address, {
    method: 'POST',
    signal,
    headers: { 'Content-Type': 'application/json', 'Korvu-Ticket': ticket },
    body: JSON.stringify({ projectId }),
  });
  if (!answer.ok) throw new Error('Project unavailable');

  const project = record(await answer.json());
  const name = text(project?.name);
  if (!name) throw new Error('Missing project');
  const face = faceOf(project?.face);
  if (face) return { name, face };
  const icon = pictureOf(record(project?.picture));
  return icon ? { name, icon } : { name };
}

function pictureOf(picture: Record<string, unknown> | null): string | undefined {
  const [type, data] = [text(picture?.type), text(picture?.data)];
  if (!type || !data || !PICTURES.includes(type)) return undefined;
  if (type === 'image/svg+xml' && !isSelfContained(data)) return undefined;
  return `data:${type};base64,${data}`;
}

function isSelfContained(data: string): boolean {
  try {
    const svg = decodeText(fromBase64(data));
    return svg !== '' && !OUTSIDE.test(svg);
  } catch {
    return false;
  }
}
