import { webOrigin } from '@/foundation/build-settings';
import { shareOrTell } from '@/foundation/share-or-tell';
import { artifactSharePath, type Artifact } from '@/message/artifacts';
import { share } from '@/platform/share';

/** The address under which others can see something that a reply made; null when it is not shared. */
export function visualLink(artifact: Artifact): string | null {
  const path = artifactSharePath(artifact);
  return path === undefined ? null : webOrigin + path;
}

/** `message` is the link, or words with the link in them. */
export const shareVisualLink = (message: string, title: string): Promise<void> =>
  shareOrTell(() => share({ message, title }), "Couldn't share the link");
