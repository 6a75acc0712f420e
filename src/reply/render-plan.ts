import { isSecureStep } from '@/secure/secure-step';
import { isOpenRequest } from '@/code/step-words/open-request';
import { clamp } from '@/foundation/clamp';
import type { Phase } from '@/message/phases';

import type { RenderItem } from './render-item';
import { groupSessions } from './session-groups';
import { isStep } from './step-kinds';
import { cutText, type CutText, type TextPart } from './text-parts';

/** A phase in the place where it is drawn. */
export interface PlacedPhase {
  phase: Phase;
  /** Its position in the reply's own list. The second half of a thought that was cut in two has none. */
  own?: number;
}

export interface PlanOptions {
  /** The reply is arriving, but no words are: the plan ends in the work under way. */
  working?: boolean;
  /** The reply is arriving. */
  live?: boolean;
  /** Whether what a phase edited was edited again later on. */
  isPastEdit?: (phase: Phase, own: number) => boolean;
  /** The field for something private that stands before the phase at this position. */
  fieldAt?: (own: number) => 'open' | 'closed' | null;
  /** The phases in the order in which they are drawn, where that is not their own. */
  placed?: readonly PlacedPhase[];
  /** Takes the place of `cutText` for a text that grows. */
  cut?: CutText;
}

export const inOwnOrder = (phases: readonly Phase[]): PlacedPhase[] => phases.map((phase, own) => ({ phase, own }));

/** What a reply shows, from top to bottom, for its text so far and its phases. */
export function buildRenderPlan(content: string, phases: readonly Phase[], options: PlanOptions = {}): RenderItem[] {
  const { working = false, live = working, placed = inOwnOrder(phases), fieldAt = () => null, cut = cutText } = options;
  const list = new ItemList();
  const place = phasePlacer(list, placed, { ...options, live, fieldAt });

  const textEnd = content.trimEnd().length;
  let position = 0;
  for (const { index, offset } of inTextOrder(placed)) {
    const at = clamp(offset, position, content.length);
    list.addText(cut(content.slice(position, at), position, false));
    position = at;
    place(index, at < textEnd);
  }
  list.addText(cut(content.slice(position), position, live));
  placed.forEach(({ phase }, index) => {
    if (phase.contentOffset === undefined) place(index, false);
  });
  if (fieldAt(phases.length) !== null) list.addField(phases.length);

  const items = groupSessions(list.end());
  return working ? withWorkUnderWay(items, placed.length, fieldAt) : items;
}

function inTextOrder(placed: readonly PlacedPhase[]) {
  return placed
    .map(({ phase }, index) => ({ index, offset: phase.contentOffset }))
    .filter((entry): entry is { index: number; offset: number } => entry.offset !== undefined)
    .sort((one, other) => one.offset - other.offset);
}

/** The items of a plan. Steps gather in a run until something else follows them. */
class ItemList {
  private readonly items: RenderItem[] = [];
  private run: { phases: Phase[]; key: string } | null = null;

  addStep(phase: Phase, index: number) {
    this.run ??= { phases: [], key: `run-${index}` };
    this.run.phases.push(phase);
  }

  add(item: RenderItem) {
    this.end().push(item);
  }

  /** Blank text adds nothing, so that steps on both sides of it share a run. */
  addText(parts: readonly TextPart[]) {
    for (const part of parts) {
      if (part.type !== 'text' || part.text.trim()) this.add({ ...part, key: `${part.type}-${part.start}` });
    }
  }

  addCard(phase: Phase, index: number) {
    this.add({ type: 'card', key: `phase-${index}`, phase });
  }

  addField(index: number) {
    this.add({ type: 'field', key: `field-${index}`, index });
  }

  /** Ends the open run. */
  end(): RenderItem[] {
    if (this.run) this.items.push({ type: 'run', live: false, ...this.run });
    this.run = null;
    return this.items;
  }
}

type PlacerOptions = PlanOptions & Required<Pick<PlanOptions, 'live' | 'fieldAt'>>;

function phasePlacer(list: ItemList, placed: readonly PlacedPhase[], { live, isPastEdit, fieldAt }: PlacerOptions) {
  const handsFilesOver = placed.some(({ phase }) => phase.kind === 'presented');

  return (index: number, isTextBelow: boolean) => {
    const entry = placed[index];
    if (!entry) return;
    const { phase, own } = entry;

    if (own !== undefined && fieldAt(own) !== null) {
      list.addField(own);
      if (isSecureStep(phase)) return;
    }

    // A session that was sent to its computer shows as one card, in the place of the sending.
    const next = placed[index + 1]?.phase;
    if (next && startsSession(phase, next)) return list.addCard(next, index);
    const previous = placed[index - 1]?.phase;
    if (previous && startsSession(previous, phase)) return;

    const isWeatherBehind = phase.kind === 'weather' && phase.pending && isTextBelow;
    if (!isWeatherBehind && !isStep(phase, own !== undefined && isPastEdit?.(phase, own))) return list.addCard(phase, index);

    list.addStep(phase, index);
    const hasFiles = phase.kind === 'python' && !phase.pending && phase.files !== undefined && phase.files.length > 0;
    if (hasFiles && !live && !handsFilesOver) list.addCard(phase, index);
  };
}

const startsSession = (sending: Phase, session: Phase) =>
  sending.kind === 'codeAction' &&
  sending.op === 'send' &&
  sending.ok !== false &&
  session.kind === 'code' &&
  !session.pull;

/** Marks the run at the end as under way, or adds an empty one that waits for the next step. */
function withWorkUnderWay(
  items: readonly RenderItem[],
  phaseCount: number,
  fieldAt: (own: number) => string | null,
): RenderItem[] {
  const last = items.at(-1);
  if (last?.type === 'run') return [...items.slice(0, -1), { ...last, live: true, activity: last.phases.at(-1) }];

  const waitsForPerson = last?.type === 'field' && fieldAt(last.index) === 'open';
  const showsWork =
    last?.type === 'card' && (last.phase.kind === 'code' || last.phase.pending || isOpenRequest(last.phase));
  if (waitsForPerson || showsWork) return [...items];
  return [...items, { type: 'run', key: `run-${phaseCount}`, phases: [], live: true }];
}
