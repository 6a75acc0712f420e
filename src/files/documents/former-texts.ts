import { begunWords, giveBack } from '@/app-state/begun-words';
import { claimedFiles } from '@/foundation/claimed-files';
import { recordIn, text } from '@/foundation/readers';

import { documentPlace } from './saved-document';

const files = claimedFiles('documents-v1');

/** Texts of documents that an earlier version of the app has kept, and couldn't save, go where they are kept now. */
export function takeUpFormerDocuments(owner: string): void {
  for (const name of files.namesOf(owner)) {
    files.takeOver(name, () => {
      const path = files.pathOf(owner, name);
      const { documentId, content, over, onItsWay } = recordIn(files.read(path) ?? '') ?? {};
      if (typeof documentId === 'string' && typeof content === 'string') {
        const place = documentPlace(documentId, null);
        // The person writes there by now.
        if (begunWords.get().has(place.at)) return files.letGo(name);
        const sent = text(onItsWay);
        giveBack({ ...place, savesItself: true }, { text: content, over: text(over), more: sent === undefined ? undefined : { sent } });
      }
      files.remove(path);
      files.letGo(name);
    });
  }
}
