import type { Reply } from '../chat/reply';
import { PLACE } from '../computer/pull/pull';

const card = { ...PLACE, computerId: 'studio', state: 'open' };

export const pull: Reply = {
  about: 'The card of a pull request, which can be read, talked about and merged',
  title: 'Late ferries on the board',
  answers: 'Show me the pull request of the board.',
  parts: ['The session on the Studio Mac has opened a pull request.\n\n', { step: { kind: 'code', pull: card }, takes: 300 }, 'Tap it to read what changed.'],
};

const looks = [
  { state: 'draft', number: 43, title: 'Paint the pier, and then paint it again in a colour that can be seen from the island in fog' },
  { state: 'merged', number: 44, title: 'Pull request #44' },
  { state: 'closed', number: 45, title: 'Sell the ferry', additions: 0, deletions: 0 },
  { state: 'open', number: 46, title: 'Ferry times', reported: true, repository: 'harbour/a-repository-with-quite-a-long-name/and-a-folder' },
];

export const pulls: Reply = {
  about: 'The cards of pull requests in every state',
  title: 'Pull requests in every state',
  parts: ['Here they are.\n\n', ...looks.map((look) => ({ step: { kind: 'code', pull: { ...card, ...look } }, takes: 100 })), 'That is all.'],
};
