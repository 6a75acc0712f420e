/*
 * Lets a person choose one of several tagged children, shown as menu lines, radio rows, segments,
 * or a button or row that opens a menu sheet. Picker turns the children into options, finds the
 * chosen one and hands the same bundle of props to whichever form fits the slot and the style.
 * Most forms mark the chosen option by identity, so `chosen` has to come out of the very array
 * passed as `options`. The selection isn't stored here: a press goes through `choose` to the
 * caller, and shows once it comes back as `selection`.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconSelector from '@tabler/icons-react-native/IconSelector';
import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { flatten, wordsOf } from './children';
import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_WIDTH } from './flex';
import { LabelText } from './label-text';
import { MenuNote, MenuRow, MenuSheetFrame, useMenu } from './menu-sheet';
import { modifierOf, type Modifiers } from './modifiers';
import type { ParsedModifiers } from './parse-modifiers';
import { useSlot } from './place';
import { DISABLED_OPACITY, PRESSED_OPACITY } from './press-look';
import { RowChrome, SectionCard } from './row';
import { SegmentToggle } from './segment-toggle';
import { textStyleOf } from './text-style';
import { useParsed } from './use-parsed';

interface Option<Value> {
  value: Value;
  /**
   * The tag as text, used as React key and as the value of a segment. Tags therefore have to
   * differ as text too: 1 and '1' would both give '1'.
   */
  key: string;
  label: string;
}

interface PickerProps<Value> {
  label?: ReactNode;
  selection?: Value;
  onSelectionChange?: (value: Value) => void;
  /** Each option is a child with a `tag`, which is its value. */
  children?: ReactNode;
  modifiers?: Modifiers;
}

interface FormProps<Value> {
  options: readonly Option<Value>[];
  /**
   * Undefined when no option equals the selection. No option is then marked.
   */
  chosen?: Option<Value>;
  choose: (option: Option<Value>) => void;
  /** Of the whole picker, for screen readers. */
  name: string;
  disabled: boolean;
  parsed: ParsedModifiers;
}

function optionsOf<Value>(children: ReactNode): Option<Value>[] {
  return flatten(children).flatMap((child) => {
    // Plain text has no props to look into, so it gives no option. The test below is on the
    // modifier and not on its value, so a tag of 0, false or '' still counts, while a child
    // without a tag is dropped. The cast isn't checked: tags must have the type of the selection.
    const tagged = typeof child === 'object' ? modifierOf((child.props as { modifiers?: Modifiers }).modifiers, 'tag') : undefined;
    return tagged ? [{ value: tagged.tag as Value, key: String(tagged.tag), label: wordsOf(child) }] : [];
  });
}

/** Chooses one of several options: from a menu, side by side, or row by row. */
export function Picker<Value>({ label, selection, onSelectionChange, children, modifiers }: PickerProps<Value>) {
  const slot = useSlot();
  const around = useEnv();
  const parsed = useParsed(modifiers);
  // What the picker's own modifiers set goes before what surrounds it, here and for `disabled` and
  // `labelsHidden`. As ?? passes over only null and undefined, an own false wins over a
  // surrounding true.
  const style = parsed.env?.pickerStyle ?? around.pickerStyle;
  const options = optionsOf<Value>(children);
  // The chosen option is found by strict equality, so tags that are objects must be the same
  // object as the selection, not an equal copy.
  const form: FormProps<Value> = {
    options,
    chosen: options.find(({ value }) => value === selection),
    choose: ({ value }) => {
      // Choosing what is chosen already tells the caller nothing: with selection 'a', a press on
      // 'a' is silent and one on 'b' reports 'b'.
      if (value !== selection) onSelectionChange?.(value);
    },
    name: typeof label === 'string' ? label : (parsed.a11y.label ?? ''),
    disabled: parsed.env?.disabled ?? around.disabled,
    parsed,
  };
  // The order matters. In a menu the style has no say, and an inline picker outside a section
  // falls through to the pop-up.
  if (slot === 'menu') return <MenuPicker {...form} />;
  if (style === 'inline' && slot === 'section') return <InlinePicker {...form} />;
  if (style === 'segmented') return <SegmentedPicker {...form} />;
  // Hides only the visible label. The name in `form` stays, so a screen reader still has it.
  const hidesLabel = parsed.env?.labelsHidden ?? around.labelsHidden;
  return <PopUpPicker {...form} label={hidesLabel ? undefined : label} />;
}

function MenuPicker<Value>({ options, chosen, choose, name, disabled }: FormProps<Value>) {
  // Here the surrounding menu is used, and it is handed the choice as a callback instead of the
  // choice being made directly in the press.
  const menu = useMenu();
  return (
    <>
      {name !== '' && <MenuNote>{name}</MenuNote>}
      {options.map((option) => (
        <MenuRow
          key={option.key}
          label={option.label}
          checked={option === chosen}
          disabled={disabled}
          onPress={() => menu.choose(() => choose(option))}
        />
      ))}
    </>
  );
}

/**
 * Gives bare rows without a wrapper, so each option becomes a row of the section around it. All of
 * them get the same `parsed`, so row insets and background apply to each. The comma in the type
 * parameter keeps TSX from reading it as a tag.
 */
const InlinePicker = <Value,>({ options, chosen, choose, disabled, parsed }: FormProps<Value>) =>
  options.map((option) => {
    // Drives both the spoken state and the check mark. When false, RowChrome leaves out the
    // trailing box altogether.
    const isChosen = option === chosen;
    return (
      <RowChrome
        key={option.key}
        parsed={parsed}
        role="radio"
        state={{ 'aria-checked': isChosen }}
        disabled={disabled}
        onPress={() => choose(option)}
        trailing={isChosen && <Icon sf="checkmark" fallback={IconCheck} size={20} ink="foreground" />}
      >
        <LabelText label={option.label} />
      </RowChrome>
    );
  });

/**
 * The toggle deals in strings, so options go in by their keys and are looked up again on the way
 * out.
 */
function SegmentedPicker<Value>({ options, chosen, choose, name, disabled, parsed }: FormProps<Value>) {
  const slot = useSlot();
  const segments = (
    <SegmentToggle
      value={chosen?.key ?? ''}
      options={options.map(({ key, label }) => ({ value: key, label }))}
      onChange={(key) => {
        // Brings back the real value: a tag of 2 went in as '2', and this finds the option whose
        // value is the number 2. A key without an option is ignored.
        const option = options.find((one) => one.key === key);
        if (option) choose(option);
      }}
      accessibilityLabel={name}
      haptic={false}
      disabled={disabled}
    />
  );
  // Standing free, the toggle gets its modifiers through Dressed. In a section or form the row
  // takes them instead.
  if (slot !== 'section' && slot !== 'form') {
    return (
      <Dressed parsed={parsed} grow={GROW_WIDTH} named>
        {(style) => <View style={style}>{segments}</View>}
      </Dressed>
    );
  }
  // Without onPress, RowChrome draws a plain view, so presses are left to the toggle. The
  // stretched box is needed because a row aligns its content to the start.
  const row = (
    <RowChrome parsed={parsed}>
      <View style={styles.wide}>{segments}</View>
    </RowChrome>
  );
  // A section already provides the card, a form doesn't.
  return slot === 'form' ? <SectionCard>{row}</SectionCard> : row;
}

function PopUpPicker<Value>({ options, chosen, choose, name, disabled, parsed, label }: FormProps<Value> & { label: ReactNode }) {
  const slot = useSlot();
  const [isOpen, setIsOpen] = useState(false);
  // Made once by the state's initializer, so both functions stay the same over all renders.
  const [{ open, close }] = useState(() => ({ open: () => setIsOpen(true), close: () => setIsOpen(false) }));
  // Joins only what isn't empty: 'Sort' and 'Newest' give 'Sort, Newest', and without a choice it
  // is just 'Sort'.
  const spoken = [name, chosen?.label].filter(Boolean).join(', ');
  // In the other places it is a loose button, which shows the name while nothing is chosen.
  const isRow = slot === 'section' || slot === 'form';

  const row = isRow && (
    <RowChrome
      parsed={parsed}
      onPress={open}
      disabled={disabled}
      label={spoken}
      trailing={<Choice words={chosen?.label ?? ''} ink="foregroundMuted" />}
    >
      {label !== undefined && <LabelText label={label} />}
    </RowChrome>
  );
  return (
    <>
      {slot === 'form' ? (
        <SectionCard>{row}</SectionCard>
      ) : isRow ? (
        row
      ) : (
        <Dressed parsed={parsed} named>
          {(style) => (
            <Pressable
              role="button"
              aria-label={spoken}
              aria-disabled={disabled}
              disabled={disabled}
              onPress={open}
              style={({ pressed }) => [
                styles.loose,
                pressed && { opacity: PRESSED_OPACITY },
                disabled && { opacity: DISABLED_OPACITY },
                style,
              ]}
            >
              <Choice words={chosen?.label ?? name} ink="tint" />
            </Pressable>
          )}
        </Dressed>
      )}
      {isOpen && (
        <MenuSheetFrame title={name || undefined} onClose={close}>
          <Choices options={options} chosen={chosen} choose={choose} />
        </MenuSheetFrame>
      )}
    </>
  );
}

/**
 * A component of its own so that useMenu runs inside MenuSheetFrame, while PopUpPicker itself
 * stands outside it.
 */
function Choices<Value>({ options, chosen, choose }: Pick<FormProps<Value>, 'options' | 'chosen' | 'choose'>) {
  const menu = useMenu();
  return options.map((option) => (
    <MenuRow
      key={option.key}
      label={option.label}
      checked={option === chosen}
      onPress={() => menu.choose(() => choose(option))}
    />
  ));
}

/** What is chosen, with a sign that there is more. */
function Choice({ words, ink }: { words: string; ink: 'foregroundMuted' | 'tint' }) {
  const env = useEnv();
  const colors = useColors();
  // Tint ink falls back to the foreground where no tint is set. Muted ink ignores the tint.
  const color = ink === 'tint' ? (env.tint ?? colors.foreground) : colors.foregroundMuted;
  return (
    <View style={styles.choice}>
      <Text numberOfLines={1} style={[textStyleOf(env, color), styles.words]}>
        {words}
      </Text>
      <Icon sf="chevron.up.chevron.down" fallback={IconSelector} size={16} color={color} />
    </View>
  );
}

/**
 * `words` may shrink, so a long choice is cut short and the icon beside it keeps its size.
 */
const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  loose: { maxWidth: '60%' },
  choice: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  words: { flexShrink: 1 },
});
