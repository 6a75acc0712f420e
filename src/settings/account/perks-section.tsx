import { useConvex, useConvexAuth } from 'convex/react';
import { useRef, useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';
import { useSteadyCallback } from '@/foundation/steady-callback';
import {
  accessibilityLabel,
  autocorrectionDisabled,
  disabled,
  font,
  frame,
  onSubmit,
  submitLabel,
  textInputAutocapitalization,
} from '@/kit/modifiers';
import { Button } from '@/kit/button';
import { useNativeText } from '@/kit/rows/native-text';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { TextField } from '@/kit/text-field';
import { showAlert } from '@/platform/alert';

import { tellWhenLate } from '../tell-when-late';
import { activatePrize, redeemPerk, type Prize } from './prizes';
import { usePendingPrizes } from './use-pending-prizes';

const MAX_CODE_LENGTH = 60;
const CODE = [
  textInputAutocapitalization('characters'),
  autocorrectionDisabled(),
  font({ textStyle: 'body', design: 'monospaced' }),
  submitLabel('done'),
  accessibilityLabel('Prize code'),
  frame({ maxWidth: Infinity }),
];

/** Takes a prize code, and shows the prizes that wait to be used. */
export function PerksSection() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const prizes = usePendingPrizes();
  const code = useNativeText();
  const [isRedeeming, setIsRedeeming] = useState(false);
  const [notice, setNotice] = useState<{ text: string; isError: boolean } | null>(null);
  const [activating, setActivating] = useState<string | null>(null);
  const isBusy = useRef(false);

  const canRedeem = isAuthenticated && code.value.trim() !== '' && !isRedeeming;
  const tellLate = (text: string) => setNotice({ text, isError: true });
  const redeem = useSteadyCallback(async () => {
    if (!canRedeem || isBusy.current) return;
    isBusy.current = true;
    setIsRedeeming(true);
    setNotice(null);
    const answer = await tellWhenLate(client, redeemPerk(client, code.value.trim()), tellLate);
    setNotice(null);
    if (answer.ok) {
      succeed();
      code.set('');
      setNotice({ text: `Code redeemed: ${answer.name}.`, isError: false });
    } else {
      fail();
      setNotice({ text: answer.message, isError: true });
    }
    setIsRedeeming(false);
    isBusy.current = false;
  });
  const activate = async ({ id }: Prize) => {
    setActivating(id);
    let late: string | null = null;
    try {
      await tellWhenLate(client, activatePrize(client, id), (words) => {
        late = words;
        tellLate(words);
      });
    } catch (error) {
      fail();
      const words = error instanceof Error && error.message;
      showAlert("Couldn't activate that", words || 'Your prize is saved. Try again in a moment.');
    }
    setActivating(null);
    // Something else may stand there by now.
    setNotice((current) => (current?.text === late ? null : current));
  };

  return (
    <Section
      header={<SectionHeader>Redeem a code</SectionHeader>}
      footer={
        notice && <SectionFooter error={notice.isError ? notice.text : null}>{notice.isError ? null : notice.text}</SectionFooter>
      }
    >
      <HStack>
        <TextField
          text={code.state}
          placeholder="KORVU-…"
          maxLength={MAX_CODE_LENGTH}
          onTextChange={(typed) => {
            code.typed(typed);
            setNotice(null);
          }}
          modifiers={[...CODE, onSubmit(() => void redeem())]}
        />
        <Button
          label={isRedeeming ? 'Redeeming…' : 'Redeem'}
          onPress={() => void redeem()}
          modifiers={[disabled(!canRedeem)]}
        />
      </HStack>
      {prizes.map((prize) => (
        <PrizeRow key={prize.id} prize={prize} activating={activating} onActivate={() => void activate(prize)} />
      ))}
    </Section>
  );
}

const LABELS: Readonly<Record<string, string>> = { ready: 'Activate', review: 'In review' };

interface PrizeRowProps {
  prize: Prize;
  /** The id of the prize that is being activated. */
  activating: string | null;
  onActivate: () => void;
}

function PrizeRow({ prize, activating, onActivate }: PrizeRowProps) {
  const { id, name, status, error } = prize;
  const notes = [error, status === 'review' && `Prize ID: ${id}`].filter(Boolean).join(' ');
  const label = activating === id ? 'Activating…' : LABELS[status];
  return (
    <HStack>
      <RowLabel title={name} subtitle={notes || undefined} />
      <Spacer />
      {label && (
        <Button
          label={label}
          onPress={onActivate}
          modifiers={[disabled(status !== 'ready' || activating !== null), accessibilityLabel(`${label}: ${name}`)]}
        />
      )}
    </HStack>
  );
}
