/*
 * Shows a node's options as chips and keeps the choice in the value that useUiValue holds for the
 * node. With the `multiple` flag that value is an array of option strings; without it, it is a
 * single option in the form keptAs gives. Labels are paired with options by index, and a chip's
 * index is also how choose finds what was pressed.
 */
import { View } from 'react-native';

import { flag } from '../attributes';
import { useUiRuntime, type UiPartProps } from '../frame/runtime';
import { useUiText, useUiValues } from '../frame/ui-text';
import { useUiValue } from '../frame/use-ui-value';
import { Chips } from '../pieces/chips';
import { UiLabel } from '../pieces/label';
import { writtenValue } from '../scope';
import { titleOf } from '../synonyms';
import { coerce, formatValue, withUnit, type UiValue } from '../ui-values';

/** An option as it is kept: a written number counts as one. */
const keptAs = (option: UiValue): UiValue => (typeof option === 'string' ? coerce(option) : option);

const isHeld = (value: UiValue) => value !== undefined && value !== null;

export function UiChoice({ node, style }: UiPartProps) {
  const { attrs } = node;
  const { live } = useUiRuntime();
  const textOf = useUiText();
  const [value, setValue] = useUiValue(node, writtenValue(node));
  const options = useUiValues().list(attrs.get('options'));
  const labels = useUiValues().list(attrs.get('labels'));
  const unit = textOf(attrs.get('unit'));
  const label = textOf(titleOf(node));

  const isAny = flag(attrs, 'multiple');
  const chosen = isAny && Array.isArray(value) ? (value as readonly string[]) : [];
  // Both sides are compared as strings, so a held 2 finds the option written "2". With nothing
  // held the result is -1, which no index equals, and of two equal options only the first is
  // marked.
  const chosenOne = isHeld(value) ? options.findIndex((option) => String(keptAs(option)) === String(value)) : -1;
  const isChosen = (index: number) => (isAny ? chosen.includes(String(options[index])) : index === chosenOne);

  const choose = (index: number) => {
    if (!isAny) return setValue(keptAs(options[index]));
    const pressed = String(options[index]);
    // Keeps an option if it was chosen or is the pressed one, but not both. With a and b chosen,
    // pressing b leaves a, and pressing c gives a, b, c. Filtering the options themselves keeps
    // their order and drops chosen strings that are no longer offered.
    const isOn = (option: string) => chosen.includes(option) !== (option === pressed);
    setValue(options.map(String).filter(isOn));
  };
  const wordsFor = (option: UiValue) => (live && !isHeld(option) ? '…' : withUnit(formatValue(option), unit));
  return (
    <View style={[{ minWidth: 0 }, style]}>
      {label ? <UiLabel style={{ marginBottom: 7 }}>{label}</UiLabel> : null}
      <Chips
        options={options.map((option, index) => ({ key: String(index), label: wordsFor(labels[index] ?? option) }))}
        isChosen={isChosen}
        onPress={choose}
        kind={isAny ? 'any' : 'one'}
        label={label || 'Options'}
      />
    </View>
  );
}
