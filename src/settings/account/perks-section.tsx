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
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { TextField } from '@/kit/text-field';

import type { Prize } from './prizes';
import type { Perks } from './use-perks';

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
export function PerksSection({ perks }: { perks: Perks }) {
  const { prizes, code, edit, redeem, isRedeeming, canRedeem, notice, activate, activating } = perks;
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
          onTextChange={edit}
          modifiers={[...CODE, onSubmit(() => void redeem())]}
        />
        <Button
          label={isRedeeming ? 'Redeeming…' : 'Redeem'}
          onPress={() => void redeem()}
          modifiers={[disabled(!canRedeem)]}
        />
      </HStack>
      {prizes?.map((prize) => (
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
      <RowLabel title={name} subtitle={notes || undefined} whole />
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
