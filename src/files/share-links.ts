import { webOrigin } from '@/foundation/build-settings';
import { fail } from '@/foundation/haptics';
import { artifactSharePath, type Artifact } from '@/message/artifacts';
import { showAlert } from '@/platform/alert';
import { share } from '@/platform/share';

/** The address under which others can see something that a reply made; null when it is not shared. */
export function visualLink(artifact: Artifact): string | null {
  const path = artifactSharePath(artifact);
  return path === undefined ? null : webOrigin + path;
}

/** `message` is the link, or words with the link in them. */
export async function shareVisualLink(message: string, title: string): Promise<void> {
  try {
    await share({ message, title });
  } catch {
    fail();
    showAlert("Couldn't share the link", 'Something went wrong. Try again in a moment.');
  }
}
