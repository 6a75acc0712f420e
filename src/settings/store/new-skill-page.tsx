/*
 * Opens an empty skill form with the names already taken and whether the limit on custom skills is
 * reached. Until the list is ready, nothing counts as taken or full.
 */
import { INTEGRATION_ROUTES } from './integration-routes';
import { MAX_CUSTOM_SKILLS, type NameEntry } from './limits';
import { SkillForm } from './skill-form';
import { useOwnSkills } from './use-own-items';

const NONE: readonly NameEntry[] = [];

export default function NewSkillPage() {
  const list = useOwnSkills();
  const isReady = list.status === 'ready';
  return (
    <SkillForm
      skill={null}
      names={isReady ? list.names : NONE}
      full={isReady && list.skills.length >= MAX_CUSTOM_SKILLS}
      route={INTEGRATION_ROUTES.newSkill}
    />
  );
}
