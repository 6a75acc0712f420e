import { forgetOnSignOut } from '@/foundation/forget-user';

interface BegunSkill {
  name: string;
  description: string;
  instructions: string;
}

/** The new skill that somebody began to write. Its words wait here for its page to open again. */
let begun: BegunSkill | undefined;

export const begunSkill = () => begun;

export const keepBegunSkill = (skill: BegunSkill) => void (begun = skill);

export const forgetBegunSkill = () => void (begun = undefined);

forgetOnSignOut('the skill that was begun', forgetBegunSkill);
