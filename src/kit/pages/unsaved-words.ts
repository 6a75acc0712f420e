import { useEffect } from 'react';

import { agreesTo } from '@/controls/agrees-to';
import { askBeforeClosing } from '@/platform/hold-page';

/** The forms in front whose words are kept nowhere yet. */
const forms = new Set<object>();

askBeforeClosing(() => forms.size > 0);

/** For the form of a page: whether it holds words that going back would lose. */
export function useUnsavedWords(hasWords: boolean): void {
  useEffect(() => {
    if (!hasWords) return;
    const form = {};
    forms.add(form);
    return () => void forms.delete(form);
  }, [hasWords]);
}

/** Goes back at once, or after asking when that would lose words. */
export async function leaveWords(goBack: () => void): Promise<void> {
  if (forms.size === 0 || (await agreesTo('Discard', 'Discard what you wrote?', 'It isn’t saved yet.'))) goBack();
}
