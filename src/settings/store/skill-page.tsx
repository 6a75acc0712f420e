import { routeOf } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';

import { ItemGate } from '../item-gate';
import { INTEGRATION_ROUTES } from './integration-routes';
import type { NameEntry } from './limits';
import { SkillForm } from './skill-form';
import { useOwnSkills } from './use-own-items';

const NONE: readonly NameEntry[] = [];

export default function SkillPage({ param }: { param: string | null }) {
  const list = useOwnSkills();
  const { path } = useSettingsNav();
  const route = routeOf(INTEGRATION_ROUTES.skill, param);
  const ready = list.status === 'ready' ? list : null;
  return (
    <ItemGate
      title="Skill"
      status={list.status}
      message={list.status === 'failed' ? list.message : undefined}
      item={ready?.skills.find(({ id }) => id === param) ?? null}
      onTop={path.at(-1) === route}
      gone="This skill has been removed"
    >
      {(skill) => <SkillForm skill={skill} names={ready?.names ?? NONE} full={false} route={route} />}
    </ItemGate>
  );
}
