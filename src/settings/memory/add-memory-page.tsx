import { useConvex } from 'convex/react';
import { useState } from 'react';

import { Toggle } from '@/kit/toggle';

import { MemoryForm } from './memory-form';
import { MEMORY_ROUTES } from './memory-routes';
import { addMemory } from './memory-store';

export default function AddMemoryPage() {
  const client = useConvex();
  const [isStatic, setIsStatic] = useState(false);
  return (
    <MemoryForm
      route={MEMORY_ROUTES.add}
      title="Add memory"
      placeholder="I'm allergic to shellfish, never suggest it"
      onSave={(text) => addMemory(client, text, isStatic)}
      options={<Toggle label="Always remember this" isOn={isStatic} onIsOnChange={setIsStatic} />}
    />
  );
}
