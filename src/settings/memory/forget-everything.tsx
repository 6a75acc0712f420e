import { useConvex } from 'convex/react';
import { useState } from 'react';

import { agreesTo } from '@/controls/agrees-to';
import { succeed } from '@/foundation/haptics';
import { useTask } from '@/foundation/use-task';
import { ActionRow } from '@/kit/rows/action-row';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { countOf } from '../count-of';
import { forgetEverything } from './memory-store';
import { tellUnlessRefused } from './tell-failure';

const deletedWords = (memories: number, documents: number) =>
  memories + documents > 0
    ? `Deleted ${countOf(memories, 'memory', 'memories')} and ${countOf(documents, 'synced chat', 'synced chats')}.`
    : 'There was nothing to delete.';

export function ForgetEverything() {
  const client = useConvex();
  const { busy, run, isShown } = useTask();
  const [result, setResult] = useState('');

  const forget = async () => {
    try {
      const { memories, documents } = await forgetEverything(client);
      succeed();
      if (isShown.current) setResult(deletedWords(memories, documents));
    } catch (error) {
      tellUnlessRefused("Couldn't forget everything", error);
    }
  };
  const ask = async () => {
    const words = "Every memory and every synced chat is deleted. This can't be undone.";
    if (await agreesTo('Forget everything', 'Forget everything?', words)) void run(forget);
  };

  return (
    <Section footer={<SectionFooter>{`${result} Your conversations aren't touched.`.trim()}</SectionFooter>}>
      <ActionRow destructive off={busy} title={busy ? 'Forgetting…' : 'Forget everything'} onPress={() => void ask()} />
    </Section>
  );
}
