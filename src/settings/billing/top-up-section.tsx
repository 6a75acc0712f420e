import { useState } from 'react';

import type { Billing } from '@/billing/billing-record';
import { formatUsd } from '@/billing/money';
import { amountProblem, cleanAmount, dollarsOf, TOPUP_PRESETS } from '@/billing/shop/top-up';
import { useTopUp } from '@/billing/shop/use-top-up';
import { detent } from '@/foundation/haptics';
import { accessibilityLabel, keyboardType, labelsHidden, monospacedDigit, pickerStyle, tag } from '@/kit/modifiers';
import { Picker } from '@/kit/picker';
import { ActionRow } from '@/kit/rows/action-row';
import { QUIET } from '@/kit/rows/bare-row';
import { useNativeText } from '@/kit/rows/native-text';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { TextField } from '@/kit/text-field';

const CUSTOM = 'custom';
const FIELD = [keyboardType('numeric'), monospacedDigit(), accessibilityLabel('Custom amount in dollars')];

export function TopUpSection({ billing }: { billing: Billing }) {
  const [choice, setChoice] = useState('10');
  const custom = useNativeText();
  const { busy, add } = useTopUp(billing);
  const isCustom = choice === CUSTOM;
  const problem = isCustom ? amountProblem(custom.value) : null;
  const amount = dollarsOf(isCustom ? custom.value : choice);

  function noteTyped(typed: string) {
    const clean = cleanAmount(typed);
    if (clean === typed) custom.typed(typed);
    else custom.set(clean);
  }

  return (
    <Section
      header={<SectionHeader>Add extra usage</SectionHeader>}
      footer={
        <SectionFooter error={custom.value && problem}>
          {"Used only after your plan's allowance runs out. It never expires."}
        </SectionFooter>
      }
    >
      <Picker
        label="Amount to add"
        selection={choice}
        onSelectionChange={(next) => {
          detent();
          setChoice(next);
        }}
        modifiers={[pickerStyle('segmented'), labelsHidden()]}
      >
        {TOPUP_PRESETS.map((usd) => (
          <Text key={usd} modifiers={[tag(String(usd))]}>{`$${usd}`}</Text>
        ))}
        <Text modifiers={[tag(CUSTOM)]}>Custom</Text>
      </Picker>
      {isCustom && (
        <HStack spacing={4}>
          <Text modifiers={[QUIET]}>$</Text>
          <TextField autoFocus text={custom.state} placeholder="Amount" onTextChange={noteTyped} modifiers={FIELD} />
        </HStack>
      )}
      <ActionRow
        title={problem ? 'Add to balance' : `Add ${formatUsd(amount)} to balance`}
        busy={busy}
        off={problem !== null}
        onPress={() => add(amount)}
      />
    </Section>
  );
}
