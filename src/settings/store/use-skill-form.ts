/*
 * Holds the three texts of a skill's page, works out what is wrong with them, and sends them to
 * the backend. Each text is kept under a key made from the skill's id, or from NEW while there is
 * none. Problems are worked out anew on every drawing, and save reads those results before it
 * starts the call. Only a call that succeeds marks the texts as saved and leaves the page.
 */
import { useConvex } from 'convex/react';
import { useRef, useState } from 'react';

import { TRY_AGAIN } from '@/foundation/backend/errors';
import { beginningOf } from '@/foundation/beginning-of';
import { fail, succeed } from '@/foundation/haptics';
import { useTask } from '@/foundation/use-task';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { NEW, useBegunText } from '@/kit/rows/begun-text';
import type { FieldHandle } from '@/kit/text-field';
import { alertFailure } from '@/store/failure-words';
import { ownApi } from '@/store/own-api';

import {
  CUSTOM_SKILLS_FULL,
  MAX_SKILL_DESCRIPTION,
  MAX_SKILL_INSTRUCTIONS,
  MAX_SKILL_NAME,
  nameTaken,
  sameName,
  type NameEntry,
} from './limits';
import type { OwnSkill } from './use-own-items';

export interface SkillFormProps {
  /** Null for a new one. */
  skill: OwnSkill | null;
  /** Those that are taken. */
  names: readonly NameEntry[];
  /** There is no room for another skill. */
  full: boolean;
  route: string;
}

function nameProblemOf(name: string, skill: OwnSkill | null, names: readonly NameEntry[]): string | null {
  if (!name) return 'Enter a name.';
  // A skill may keep its own name, so this comes before the search through the taken ones.
  if (skill && sameName(name, skill.name)) return null;
  return nameTaken(names, name, skill?.id) ? `You already have a skill called ${name}.` : null;
}

/** What the page of a skill holds, and does. */
export function useSkillForm({ skill, names, full, route }: SkillFormProps) {
  const client = useConvex();
  const seePlans = useOpenPlans();
  const { onTop, leave } = useLeavePage(route);
  const { busy: saving, run } = useTask();
  // A skill with id h gets keys such as "skill h name". Forms for a new skill all share one set of
  // keys, which is how an unfinished one is found again.
  const form = `skill ${skill?.id ?? NEW}`;
  const name = useBegunText(`${form} name`, skill?.name);
  const description = useBegunText(`${form} description`, skill?.description, { isProse: true });
  const instructions = useBegunText(`${form} instructions`, skill?.instructions, { isProse: true });
  const nameRef = useRef<FieldHandle>(null);
  const descriptionRef = useRef<FieldHandle>(null);
  const instructionsRef = useRef<FieldHandle>(null);
  const [tried, setTried] = useState(false);

  const trimmedName = name.value.trim();
  const trimmedInstructions = instructions.value.trim();
  const isTooLong = trimmedInstructions.length > MAX_SKILL_INSTRUCTIONS;
  // A skill that was just added has the name itself, while its page still leaves.
  const isJustSaved = saving || !onTop;
  const nameProblem = isJustSaved ? null : nameProblemOf(trimmedName, skill, names);
  const instructionsProblem = isTooLong
    ? 'Keep the instructions under 100,000 characters.'
    : trimmedInstructions
      ? null
      : 'Write the instructions.';
  // Editing takes no more room, so a full list stops only a new skill.
  const blocked = !skill && full && !isJustSaved ? CUSTOM_SKILLS_FULL : null;

  const saveNow = async () => {
    // Only the instructions have an error for their length. The name and description go through
    // beginningOf with their limits instead.
    const fields = { name: beginningOf(trimmedName, MAX_SKILL_NAME), instructions: trimmedInstructions };
    const about = beginningOf(description.value.trim(), MAX_SKILL_DESCRIPTION);
    // An added skill leaves out an empty description, but an update sends it even when empty, so
    // that clearing it reaches the backend.
    const added = about ? { ...fields, description: about } : fields;
    // Pairs each field with its untrimmed text as it was for this call, since the trimmed fields
    // may differ from what the person sees.
    const sent = [name, description, instructions].map((text) => [text, text.value] as const);
    const call = skill
      ? client.mutation(ownApi.updateSkill, { id: skill.id, description: about, ...fields })
      : client.mutation(ownApi.addSkill, added);
    try {
      await call;
      for (const [text, value] of sent) text.saved(value);
    } catch (error) {
      alertFailure(skill ? "Couldn't save the skill" : "Couldn't add the skill", error, TRY_AGAIN, seePlans);
      return;
    }
    succeed();
    leave();
  };
  return {
    name,
    description,
    instructions,
    nameRef,
    descriptionRef,
    instructionsRef,
    saving,
    blocked,
    nameError: tried || trimmedName ? nameProblem : null,
    instructionsError: tried || isTooLong ? instructionsProblem : null,
    focusDescription: () => void descriptionRef.current?.focus(),
    save: () => {
      if (saving) return;
      // Until the first try, an empty field shows no error. A taken name or overlong instructions
      // show theirs at once.
      setTried(true);
      if (blocked || nameProblem || instructionsProblem) {
        fail();
        // The name gets the focus first when both fields have a problem. When there is no room,
        // neither field could help, so the focus stays.
        if (!blocked) void (nameProblem ? nameRef : instructionsRef).current?.focus();
        return;
      }
      void run(saveNow);
    },
    leave,
  };
}
