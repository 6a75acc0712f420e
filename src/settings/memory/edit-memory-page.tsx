import { useConvex } from 'convex/react';
import { useState } from 'react';

import { agreesTo } from '@/controls/agrees-to';
import { routeOf } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { ActionRow } from '@/kit/rows/action-row';
import { Unavailable } from '@/kit/rows/plain-rows';
import { Section } from '@/kit/section';

import { MemoryForm } from './memory-form';
import { MEMORY_ROUTES } from './memory-routes';
import { editMemory, forgetMemory, memoryStore } from './memory-store';
import { tellUnlessRefused } from './tell-failure';

export default function EditMemoryPage({ param }: { param: string | null }) {
  const client = useConvex();
  // What is being written over must not change under the person's hands.
  const [memory] = useState(() => memoryStore.get().memories.rows?.find(({ id }) => id === param));
  if (!memory) {
    return (
      <SettingsPage title="Edit memory">
        <Unavailable
          title="This memory isn't here"
          symbol="brain"
          description="It may have been forgotten or rewritten. Go back to the list."
        />
      </SettingsPage>
    );
  }
  const route = routeOf(MEMORY_ROUTES.edit, memory.id);
  return (
    <MemoryForm
      id={memory.id}
      route={route}
      title="Edit memory"
      initial={memory.memory}
      placeholder="What should Korvu remember?"
      onSave={(text) => editMemory(client, memory.id, text)}
    >
      <ForgetSection id={memory.id} route={route} />
    </MemoryForm>
  );
}

function ForgetSection({ id, route }: { id: string; route: string }) {
  const client = useConvex();
  const { leave } = useLeavePage(route);
  const ask = async () => {
    if (!(await agreesTo('Forget', 'Forget this memory?', "This can't be undone."))) return;
    leave();
    forgetMemory(client, id).catch((error: unknown) => tellUnlessRefused("Couldn't forget that memory", error));
  };
  return (
    <Section>
      <ActionRow destructive title="Forget this memory" onPress={() => void ask()} />
    </Section>
  );
}
