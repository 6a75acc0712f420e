/*
 * Lays out one question of a series with whatever answers it: options, a growing text field, or
 * the caller's children where files are asked for. It holds no answer itself. The chosen values
 * and the text come in as props, and presses and typing go out through onChoose and onText, so a
 * change shows only once the caller passes it back in. An option is known by the string that
 * valueOfOption gives it: the same string is its list key, is looked up in selected and is handed
 * to onChoose.
 */
import IconHelpCircle from '@tabler/icons-react-native/IconHelpCircle';
import type { ReactNode, Ref } from 'react';
import { Pressable, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { GrowingField } from '@/controls/form/growing-field';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { optionDetail, type Question, type QuestionOption } from '@/message/questions';
import { choiceKeys } from '@/platform/choice-keys';

import { ChoiceMark } from './choice-mark';

interface Props {
  ref?: Ref<View>;
  question: Question;
  /**
   * Counts from zero, so step 0 of 3 is shown as "1 of 3", and the last step is count - 1.
   */
  step: number;
  count: number;
  /** What the person has given so far. */
  selected: readonly string[];
  text: string;
  /** It is the question that is asked now. */
  current: boolean;
  /**
   * While it is set the options are disabled and the whole form takes no touches. A form that
   * isn't current takes no touches either, but its options aren't marked as disabled.
   */
  busy: boolean;
  /** The last send did not go through. */
  failed: boolean;
  /**
   * Gets the option's value, not whether it is now on or off. Whether a press adds, replaces or
   * removes is up to the caller.
   */
  onChoose: (value: string) => void;
  onText: (text: string) => void;
  /** Takes the place of the answer field where files are asked for. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /**
   * Without the head, the hint of a multiple choice goes too, unless minimum is given.
   */
  head?: boolean;
  /** Words of one's own are an answer too. */
  allowText?: boolean;
  /** How many choices are wanted. It is only told. */
  minimum?: number;
  /** What is noted for an option. */
  valueOfOption?: (option: QuestionOption) => string;
}

const NOT_SENT = 'Couldn’t send. Your answers are still here.';

/**
 * The default for valueOfOption. Labels then have to differ within a question, as two equal ones
 * would share a key and be checked together.
 */
const labelOf = ({ label }: QuestionOption) => label;

/** One question and the controls to answer it. */
export function QuestionForm({
  ref,
  question,
  step,
  count,
  selected,
  text,
  current,
  busy,
  failed,
  onChoose,
  onText,
  children,
  style,
  head = true,
  allowText = true,
  minimum,
  valueOfOption = labelOf,
}: Props) {
  const styles = useStyles();
  const { type, options = [], placeholder } = question;
  const prompt = question.prompt.trim();
  // Decides the hint and the roles. Options of a question of any other type are drawn as radio
  // buttons.
  const isMulti = type === 'multi';
  // Only the last step tells of a failed send. With a count of 3 that is step 2, so forms of
  // earlier steps neither show nor announce the same message.
  const trouble = failed && step === count - 1 ? NOT_SENT : undefined;
  useAnnounced(trouble, 'urgent');

  return (
    <View ref={ref} style={[styles.form, (busy || !current) && styles.untouchable, style]}>
      {head && <Head question={question} step={step} count={count} />}
      <Text style={styles.prompt}>{prompt}</Text>
      {isMulti && (head || minimum !== undefined) && (
        <Text style={styles.hint}>
          {minimum === undefined ? 'Choose all that apply' : `Choose at least ${minimum}`}
        </Text>
      )}
      {options.length > 0 && (
        <View role={isMulti ? 'group' : 'radiogroup'} aria-label={prompt} style={styles.options}>
          {options.map((option) => {
            // Worked out once, so that the key, the check and the press can't disagree about which
            // option is meant.
            const value = valueOfOption(option);
            return (
              <Option
                key={value}
                option={option}
                many={isMulti}
                checked={selected.includes(value)}
                disabled={busy}
                onPress={() => onChoose(value)}
              />
            );
          })}
        </View>
      )}
      {type === 'attachment'
        ? children
        : allowText && (
            <View style={styles.field}>
              <GrowingField
                value={text}
                onChangeText={onText}
                placeholder={
                  placeholder ?? (options.length > 0 ? 'Or write your own answer…' : 'Write your answer…')
                }
                accessibilityLabel={prompt}
                fontSize={16}
                lineHeight={22}
                padY={11}
                padX={13}
                maxLines={5}
                glide={false}
                autoFocus={current && step > 0 && type === 'text'}
              />
            </View>
          )}
      {trouble && <Text style={styles.alert}>{trouble}</Text>}
    </View>
  );
}

/**
 * The word "Question" stands in for a header that is absent, blank or the same as the prompt,
 * which would otherwise be read twice. A question on its own gets no place, since "1 of 1" tells
 * nothing.
 */
function Head({ question, step, count }: Pick<Props, 'question' | 'step' | 'count'>) {
  const styles = useStyles();
  // Trimmed like the prompt it is compared with, so that spaces at the ends don't make equal texts
  // differ. A header of nothing but spaces becomes empty and counts as none.
  const header = question.header?.trim();
  return (
    <View style={styles.head}>
      <Icon sf="questionmark.circle" fallback={IconHelpCircle} size={17} ink="foregroundSoft" />
      <Text numberOfLines={1} style={styles.header}>
        {header && header !== question.prompt.trim() ? header : 'Question'}
      </Text>
      {count > 1 && (
        <Text style={styles.place}>
          {step + 1} of {count}
        </Text>
      )}
    </View>
  );
}

interface OptionProps {
  option: QuestionOption;
  many: boolean;
  checked: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * While disabled it also leaves out the props from choiceKeys, so that path to onPress is gone
 * along with the press itself. Spreading false adds no props.
 */
function Option({ option, many, checked, disabled, onPress }: OptionProps) {
  const styles = useStyles();
  // An empty string means there is no detail. The row is then left out, so the label doesn't keep
  // a gap beneath it.
  const detail = optionDetail(option);
  return (
    <Pressable
      role={many ? 'checkbox' : 'radio'}
      aria-checked={checked}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      {...(!disabled && choiceKeys(onPress))}
      style={({ pressed }) => [styles.option, pressed && styles.pressed]}
    >
      <ChoiceMark many={many} selected={checked} />
      <View style={styles.words}>
        <Text style={styles.label}>{option.label}</Text>
        {detail !== '' && <Text style={styles.detail}>{detail}</Text>}
      </View>
    </Pressable>
  );
}

/**
 * The negative margin of hint takes back part of the form's gap, so that the hint sits closer to
 * the prompt it belongs to.
 */
const useStyles = createThemedStyles((colors) => ({
  form: { gap: spacing.md },
  untouchable: { pointerEvents: 'none' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  header: { ...typography.footnote, flex: 1, fontWeight: '600', color: colors.foregroundSoft },
  place: { ...typography.footnote, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  prompt: { ...typography.body, lineHeight: 23, fontWeight: '600', color: colors.foreground },
  hint: { ...typography.footnote, marginTop: -8, color: colors.foregroundMuted },
  options: { gap: 5 },
  option: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 11,
    paddingHorizontal: 13,
    paddingVertical: 10,
    borderRadius: 15,
    borderCurve: 'continuous',
    backgroundColor: colors.hover,
  },
  pressed: { opacity: 0.72 },
  words: { flex: 1, gap: 1 },
  label: { ...typography.callout, color: colors.foreground },
  detail: { ...typography.footnote, color: colors.foregroundMuted },
  field: {
    overflow: 'hidden',
    borderRadius: 15,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.input,
  },
  alert: { ...typography.footnote, color: colors.danger },
}));
