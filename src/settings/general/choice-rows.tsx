import { detent } from '@/foundation/haptics';
import type { Pref } from '@/foundation/prefs';
import { useStore } from '@/foundation/store';
import { accessibilityLabel, labelsHidden, pickerStyle, tag } from '@/kit/modifiers';
import { Picker } from '@/kit/picker';
import { useBareRow } from '@/kit/rows/bare-row';
import { RowLabel } from '@/kit/rows/row-label';
import { Text } from '@/kit/text';
import { Toggle } from '@/kit/toggle';

interface SegmentedChoiceProps<Option extends string> {
  label: string;
  options: readonly Option[];
  names: Readonly<Record<Option, string>>;
  selection: Option;
  onChange: (option: Option) => void;
}

/** A few options side by side, in a row without a card. */
export function SegmentedChoice<Option extends string>({
  label,
  options,
  names,
  selection,
  onChange,
}: SegmentedChoiceProps<Option>) {
  const bareRow = useBareRow();
  return (
    <Picker
      label={label}
      selection={selection}
      onSelectionChange={(option: Option) => {
        detent();
        onChange(option);
      }}
      modifiers={[pickerStyle('segmented'), labelsHidden(), ...bareRow]}
    >
      {options.map((option) => (
        <Text key={option} modifiers={[tag(option)]}>
          {names[option]}
        </Text>
      ))}
    </Picker>
  );
}

interface SwitchFace {
  title: string;
  description: string;
}

interface SwitchProps extends SwitchFace {
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

export const LabelledSwitch = ({ title, description, isOn, onChange }: SwitchProps) => (
  <Toggle isOn={isOn} onIsOnChange={onChange} modifiers={[accessibilityLabel(title)]}>
    <RowLabel title={title} subtitle={description} whole />
  </Toggle>
);

/** Switches what this device remembers. */
export const SwitchRow = ({ pref, ...face }: SwitchFace & { pref: Pref<boolean> }) => (
  <LabelledSwitch {...face} isOn={useStore(pref)} onChange={pref.set} />
);
