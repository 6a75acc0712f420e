import { useConvex } from 'convex/react';
import { useState } from 'react';

import { caution, succeed } from '@/foundation/haptics';
import { ActionRow } from '@/kit/rows/action-row';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { showAlert } from '@/platform/alert';

import { useTask } from '../use-task';
import { countOf } from '../count-of';
import { forgetEverything } from './memory-store';
import { tellFailure } from './tell-failure';

const deletedWords = (memories: number, documents: number) =>
  memories + documents > 0
    ? `Deleted ${countOf(memories, 'memory', 'memories')} and ${countOf(documents, 'synced chat', 'synced chats')}.`
    : 'There was nothing to delete.';

export function ForgetEverything() {
  const client = useConvex();
  const { busy, late, run, isShown } = useTask();
  const [result, setResult] = useState('');

  const forget = async () => {
    try {
      const { memories, documents } = await forgetEverything(client);
      succeed();
      if (isShown.current) setResult(deletedWords(memories, documents));
    } catch (error) {
      tellFailure("Couldn't forget everything", error);
    }
  };
  const ask = () => {
    caution();
    showAlert('Forget everything?', "Every memory and every synced chat is deleted. This can't be undone.", [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Forget everything', style: 'destructive', onPress: () => void run(forget) },
    ]);
  };

  return (
    <Section footer={<SectionFooter error={late}>{`${result} Your conversations aren't touched.`.trim()}</SectionFooter>}>
      <ActionRow destructive off={busy} title={busy ? 'Forgetting…' : 'Forget everything'} onPress={ask} />
    </Section>
  );
}
