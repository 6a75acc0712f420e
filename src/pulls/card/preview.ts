/*
 * Turns a card into the words and counts that its face shows, with one sentence for screen
 * readers. A reported card gets a kind of its own, which hides its state and title.
 */
import { compact } from '@/foundation/readers';
import type { PullCard } from '@/message/pull-card';

import type { CardRef } from '../records/calls';

export type PullKind = PullCard['state'] | 'reported';

/** What the face of a pull request's card says. */
interface PullPreview {
  kind: PullKind;
  label: string;
  title: string;
  /** Where it lives. */
  source: string;
  branches?: { head: string; base: string };
  added: number;
  removed: number;
  /** One sentence for screen readers. */
  description: string;
}

const LABELS: Record<PullKind, string> = {
  open: 'Open',
  draft: 'Draft',
  merged: 'Merged',
  closed: 'Closed',
  reported: 'Pull request',
};

const HOSTS = new Map([
  ['github.com', 'GitHub'],
  ['gitlab.com', 'GitLab'],
  ['bitbucket.org', 'Bitbucket'],
  ['codeberg.org', 'Codeberg'],
]);

/** The title of a card whose host gave none. */
export const untitled = (number: number) => `Pull request #${number}`;

export const cardRef = ({ projectId, host, repository, number }: PullCard): CardRef => ({ projectId, host, repository, number });

export function pullPreview(card: PullCard): PullPreview {
  const { state, reported, host, repository, number, head, base, additions: added = 0, deletions: removed = 0 } = card;
  const kind: PullKind = reported ? 'reported' : state;
  // The placeholder from `untitled` is compared by its exact text, so a card made with it reads as
  // one without a title.
  const isTitled = !reported && card.title !== untitled(number);
  // One missing name drops both branches, since the sentence needs the pair.
  const branches = head && base ? { head, base } : undefined;
  // Parts that do not apply become false or undefined and are filtered out before joining. With 0
  // added and 5 removed, only "5 removed" remains.
  const description = [
    `View pull request #${number} in ${repository}`,
    isTitled && card.title,
    !reported && LABELS[kind],
    branches && `${branches.head} into ${branches.base}`,
    added !== 0 && `${added} added`,
    removed !== 0 && `${removed} removed`,
  ];
  return compact({
    kind,
    label: LABELS[kind],
    title: isTitled ? card.title : repository,
    source: isTitled ? repository : (HOSTS.get(host) ?? host),
    branches,
    added,
    removed,
    description: description.filter(Boolean).join(', '),
  });
}
