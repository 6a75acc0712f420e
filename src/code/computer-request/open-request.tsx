import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PillButton } from '@/controls/pill-button';
import { StillPill } from '@/controls/still-pill';
import type { Outcome } from '@/foundation/backend/outcome';
import type { PhaseOf } from '@/message/phases';

import { useDevices } from '../computers/use-devices';
import { ComputerPicker } from './computer-picker';
import { useComputerAnswers } from './request-answers';
import { RequestCard } from './request-card';

interface OpenRequestProps {
  phase: PhaseOf<'computer'>;
  messageId: string;
  chatKey: string;
  threadId: string;
  /** Why the last answer did not get through. */
  failure: string | null;
  onFailure: (failure: string | null) => void;
}

/** A request that waits for the person's answer. */
export function OpenRequest({ phase, messageId, chatKey, threadId, failure, onFailure }: OpenRequestProps) {
  const { status, computers } = useDevices();
  const { allow, deny } = useComputerAnswers(chatKey, threadId);
  const [picked, setPicked] = useState<string>();
  const [underWay, setUnderWay] = useState<'allow' | 'deny' | null>(null);

  const chosenId = picked ?? phase.deviceId ?? (computers.find(({ online }) => online) ?? computers[0])?.id;
  // The computer that is named stays, whatever goes offline: it is what the person allows.
  if (chosenId !== picked) setPicked(chosenId);
  const chosen = computers.find(({ id }) => id === chosenId);
  const name = chosen?.name ?? phase.device ?? 'your computer';
  const isGone = status === 'ready' && !chosen;
  const isOffline = chosen?.online === false;
  const trouble = isGone
    ? `${name} isn’t linked to your account any more.`
    : isOffline
      ? `${name} can’t be reached right now. Check that Korvu is running on it.`
      : undefined;

  /** An answer that got through stays under way: the request settles by itself. */
  const answer = async (kind: 'allow' | 'deny', send: () => Promise<Outcome>) => {
    if (underWay) return;
    setUnderWay(kind);
    onFailure(null);
    const result = await send();
    if (result.ok) return;
    setUnderWay(null);
    onFailure(result.message);
  };

  const pick = (id: string) => {
    setPicked(id);
    onFailure(null);
  };

  return (
    <RequestCard
      name={name}
      reason={phase.reason}
      note={failure ?? trouble}
      alert={failure !== null}
      foot={
        <>
          {computers.length > 1 && (
            <ComputerPicker computers={computers} value={chosenId} disabled={underWay !== null} onChange={pick} />
          )}
          <View style={styles.answers}>
            <PillButton
              label="Don’t allow"
              disabled={underWay === 'allow'}
              busy={underWay === 'deny'}
              onPress={() => void answer('deny', () => deny(messageId))}
            />
            <StillPill
              key={JSON.stringify([name, phase.reason])}
              label="Allow"
              primary
              disabled={underWay === 'deny' || (underWay === null && (isGone || isOffline || !chosenId))}
              busy={underWay === 'allow'}
              onPress={() => {
                if (chosenId) void answer('allow', () => allow(phase, messageId, chosenId));
              }}
            />
          </View>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({ answers: { marginLeft: 'auto', flexDirection: 'row', gap: 8 } });
