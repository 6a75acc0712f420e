/*
 * Keeps the pull request that the other modules answer from: its shape, its fixed place and
 * people, and its one stored row. `pullOf` creates the row from `firstPull` when there is none and
 * otherwise reads it; `changePull` merges fields into it and renews its time. The first content is
 * dated backwards from the moment of creation, so it looks recent then and ages afterwards. Title,
 * branches and line counts are constants outside the row, so no action can change them.
 */
import { paintPicture } from '../../chat/painter';
import type { MutationContext } from '../../backend/functions';
import { table, type Writer } from '../../backend/tables';

type Person = { login: string; name?: string; isBot?: true };

/**
 * `viewerHasReacted`, `count` and `actors` tell the same thing in three ways and must change
 * together, as `reacted` does it. The viewer is found among the actors by login.
 */
export type Reaction = { content: string; count: number; viewerHasReacted: boolean; actors: string[] };

/**
 * Serves for the talk, for reviews and for replies in threads. Times are ISO strings.
 */
export type Comment = {
  id: string;
  /**
   * Set for reviews, together with `reviewState`; only then may `body` be empty.
   */
  kind?: 'review';
  author: Person;
  body: string;
  createdAt: string;
  editedAt?: string;
  url?: string;
  reviewState?: string;
  reactions?: Reaction[];
};

/**
 * Holds the whole list of replies, oldest first. It is cut into pages only when it is sent.
 */
type Thread = { id: string; path?: string; line?: number; isResolved: boolean; isOutdated?: true; comments: Comment[] };

/**
 * Commits stand oldest first: new ones are appended, and the date of the first is sent as the date
 * the pull was created.
 */
type Commit = { oid: string; messageHeadline: string; committedDate: string; authors: Person[] };

/** What befalls whoever asks for the pull request. */
export type Trouble = 'slow' | 'hung' | 'signedOut' | 'busy' | 'noPatches';

/**
 * The stored row. `trouble` and `huge` steer how requests are answered and are kept out of the
 * details that are sent.
 */
export type Pull = {
  id: string;
  state: 'open' | 'closed' | 'merged';
  isDraft: boolean;
  mergeability: 'mergeable' | 'conflicting' | 'unknown';
  /**
   * Above 0 the base comparison says `behind`; updating the branch sets it to 0.
   */
  behindBy: number;
  autoMergeEnabled: boolean;
  /**
   * Must equal the `oid` of the last commit; a merge may be checked against it.
   */
  headSha: string;
  updatedAt: string;
  mergedAt?: string;
  closedAt?: string;
  body: string;
  comments: Comment[];
  threads: Thread[];
  commits: Commit[];
  trouble?: Trouble;
  /** Its first page of changes is 3 MB long. */
  huge?: true;
};

/**
 * The person who looks: new comments, reviews and reactions are made in this name, and this login
 * decides which reactions are theirs.
 */
export const VIEWER: Person = { login: 'ines-m', name: 'Inês Matos' };
/**
 * Opened the pull request, and is also the author of commits that `pushed` adds.
 */
export const AUTHOR: Person = { login: 'wade-code', name: 'Wade', isBot: true };
const OLA: Person = { login: 'ola', name: 'Ola Berg' };
const CHECKER: Person = { login: 'pier-bot', isBot: true };

/** Where it lives, and what its card in a reply says. Its lines are counted as git counts those of `patch.ts`. */
export const PLACE = {
  projectId: 'ferry',
  host: 'code.harbour.example',
  repository: 'harbour/ferry-times',
  number: 42,
  title: 'Say on the board how late the next ferry is',
  url: 'https://code.harbour.example/harbour/ferry-times/pull/42',
  head: 'late-ferries',
  base: 'main',
  additions: 79,
  deletions: 50,
};

/**
 * Sent as it stands; nothing counts it from the pages of `patch.ts`.
 */
export const CHANGED_FILES = 15;

/**
 * Used twice in `firstPull`, as the head and as the `oid` of the last commit, so that the two
 * agree.
 */
const FIRST_SHA = '7c1f0a94be52d38816fe0c6a2b9d4e7f35a80c11';

/**
 * Holds a single row, under the id `only`.
 */
const pulls = table<Pull>('pullRequests');

/** The account's pull request, which begins when it is first looked for. */
export const pullOf = (ctx: MutationContext): Pull => ctx.db.get(pulls, 'only') ?? ctx.db.add(pulls, firstPull(ctx));

/**
 * `fields` is spread last, so a caller may set a time of its own for `updatedAt`.
 */
export const changePull = (db: Writer, fields: Partial<Pull>) =>
  void db.change(pulls, 'only', { updatedAt: new Date().toISOString(), ...fields });

/**
 * Forty random hex digits, the length of a SHA-1 in git. It is not derived from any content, so
 * two calls give different ones for the same change.
 */
export const newSha = () => Array.from({ length: 40 }, () => Math.floor(Math.random() * 16).toString(16)).join('');

/**
 * The id becomes the fragment, so a comment's link leads to its place on the pull request's page.
 */
export const page = (id: string) => `${PLACE.url}#${id}`;

/** So many comments, a minute apart and of many lengths. */
export const longTalk = (count: number): Comment[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `talk-${index}`,
    author: index % 3 ? OLA : VIEWER,
    body: `${index + 1}. ${LONG_TALK.slice(0, 1 + (index % 5)).join('\n\n')}`,
    createdAt: new Date(Date.now() - (count - index) * 60_000).toISOString(),
  }));

/**
 * Runs when `pullOf` finds no row. It needs the context because the pictures in the bot's report
 * are painted here and linked by their addresses.
 */
function firstPull(ctx: MutationContext): Pull {
  // Minutes back from now: `ago(240)` is four hours earlier. Larger numbers are older, so lists
  // run from large to small.
  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();
  const picture = (title: string, width: number, height: number) => paintPicture(ctx, title, { width, height }).url;
  // `more` comes last and may replace any of the fields before it.
  const comment = (id: string, author: Person, minutes: number, body: string, more: Partial<Comment> = {}): Comment => ({
    id,
    author,
    body,
    createdAt: ago(minutes),
    url: page(id),
    ...more,
  });
  // The digit is repeated to a full sha, so "1" gives forty ones. The last commit replaces this
  // with the real head.
  const commit = (digit: string, messageHeadline: string, minutes: number, authors = [AUTHOR]): Commit => ({
    oid: digit.repeat(40),
    messageHeadline,
    committedDate: ago(minutes),
    authors,
  });
  // Eleven replies, six minutes apart, from 170 down to 110 minutes ago, by two people in turn.
  // The four texts go round, so the fifth reply has the first text again. At four replies a page
  // this makes three pages.
  const replies = Array.from({ length: 11 }, (_, index) =>
    comment(`long-${index + 1}`, index % 2 ? AUTHOR : OLA, 170 - index * 6, `${index + 1}. ${LONG_TALK[index % LONG_TALK.length]}`),
  );

  // Starts without `trouble` or `huge`, so requests are answered normally until one of them is
  // set.
  return {
    id: 'only',
    state: 'open',
    isDraft: false,
    mergeability: 'mergeable',
    behindBy: 0,
    autoMergeEnabled: false,
    headSha: FIRST_SHA,
    updatedAt: ago(20),
    body: DESCRIPTION,
    comments: [
      comment('bot', CHECKER, 200, report(picture('Board by day', 320, 120), picture('Board by night', 320, 120))),
      comment('ola-1', OLA, 190, 'I looked at it on the pier this morning. The delay stands where people look first, **that is good**.', {
        reactions: [
          { content: 'heart', count: 2, viewerHasReacted: true, actors: [VIEWER.login, AUTHOR.login] },
          { content: 'rocket', count: 1, viewerHasReacted: false, actors: [AUTHOR.login] },
        ],
      }),
      comment('ola-2', OLA, 186, 'One more thing: @ines-m, does the list of the harbour always have a fifth column?', { editedAt: ago(185) }),
      comment('review-1', OLA, 180, 'The sorting needs a test before this goes out.', { kind: 'review', reviewState: 'CHANGES_REQUESTED' }),
      comment('review-2', OLA, 60, '', { kind: 'review', reviewState: 'APPROVED' }),
    ],
    threads: [
      { id: 'long', path: 'src/times/timetable.ts', line: 26, isResolved: false, comments: replies },
      {
        id: 'old',
        path: 'src/times/old-board.ts',
        line: 4,
        isResolved: false,
        isOutdated: true,
        comments: [comment('old-1', OLA, 178, 'Is this still used anywhere?')],
      },
      {
        id: 'done',
        path: 'src/times/board.tsx',
        line: 10,
        isResolved: true,
        comments: [
          comment('done-1', OLA, 176, 'A screen reader should say what this is.\n\n```suggestion\n    <section aria-label="Next ferry">\n```'),
          comment('done-2', AUTHOR, 120, 'Done.'),
        ],
      },
    ],
    commits: [
      commit('1', 'Read how late a ferry is', 240),
      commit('2', 'Show it on the board', 236),
      commit('3', 'Remove the old board', 231),
      { ...commit('7', 'Name the board for screen readers', 120, [AUTHOR, VIEWER]), oid: FIRST_SHA },
    ],
  };
}

/**
 * Stands below the functions that use it, which works because they run after the module has
 * loaded. Calling `longTalk` further up while it loads would throw.
 */
const LONG_TALK = [
  'Does this keep the order when two ferries leave at the same minute?',
  'It does: sorting is stable, so the one that comes first in the list stays first.',
  'And after midnight? `00:10` sorts before `23:50`.',
  'Right. The list of the harbour ends at 22:00, so it can’t happen yet.',
];

const DESCRIPTION = `The board over the pier now says **how late** the next ferry is.

### What changed
- The list of the harbour may have a fifth column: minutes of delay
- \`nextSailing\` sorts, as the list doesn’t always
- The old board is gone

| Before | After |
| --- | --- |
| Island at 07:30 | Island at 07:30, 10 minutes late |
`;

/** As bots write: with tables, folded details, badges, and pictures for light and dark. */
const report = (light: string, dark: string) => `<h3>Pier report</h3>
<a href="https://pier.example/report/42"><picture><source media="(prefers-color-scheme: dark)" srcset="${dark}"><img src="${light}" width="320" height="120" alt="The board"></picture></a>

<b>Result: </b>all piers reached, <strong><a href="https://pier.example/slow">one is slow</a></strong>.

| Pier | Result | Notes |
| :--- | :---: | --- |
| North | ✅ | 14 tests<br>2 left out |
| South | ⚠️ | <sub>slower by 12 %</sub> |
| \`west\` | ✅ | <p>see the <a href="https://pier.example/west">log</a></p> |

<details>
<summary>Slowest tests (2)</summary>

<ul><li>reads the list</li><li>draws the board</li></ul>

</details>

<sub>
Written by <a href="https://pier.example">Pier</a> · <a href="https://pier.example/quiet">be quiet</a>
</sub>
`;
