import { tellFailure } from '@/foundation/tell-failure';
import { links } from '@/platform/links';

/** Opens a session in the coding tool, where this device has it. */
export function openSession(link: string): void {
  links
    .open(link)
    .catch(() =>
      tellFailure('Couldn’t open Dovra Code', 'Open Dovra Code on your computer, or continue this session in chat.'),
    );
}
