/*
 * Asks a question that takes one answer, then marks the options and opens the explanation. The
 * pick is an option's index, kept in the runtime's store under a key local to the node, and
 * whether the quiz is answered is derived from it on each render. A press goes through choose,
 * which gives haptic feedback and stores the pick together with the result, if the quiz has a
 * name.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { fail, succeed } from '@/foundation/haptics';
import { useColors } from '@/foundation/theme/theme';

import { attr } from '../attributes';
import { localKey, nameOf, rightOption } from '../controls';
import { useUiRuntime, type UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useUiText, useUiValues } from '../frame/ui-text';
import { type } from '../measures';
import { useOwnCard } from '../pieces/own-card';
import { titleOf } from '../synonyms';
import { hasWords } from '../ui-node';
import { formatValue, type UiValue } from '../ui-values';

import { QuizOption } from './quiz-option';

export function UiQuiz({ node, style }: UiPartProps) {
  const { attrs, children, id } = node;
  const { stored, set } = useUiRuntime();
  const { foreground, foregroundSoft } = useColors();
  const card = useOwnCard({ padding: 16 });
  const textOf = useUiText();

  const question = textOf(titleOf(node));
  const explanation = textOf(attr(attrs, 'explain', 'explanation', 'why'));
  const options = useUiValues().list(attrs.get('options')).map(formatValue);
  // An index into the formatted options, the same strings that the rows show. If it points at no
  // option, hasRight is false.
  const right = rightOption(options, textOf(attr(attrs, 'answer', 'correct')));
  // An answer that can't be told calls none of them wrong.
  const hasRight = options[right] !== undefined;
  const pick = stored.get(localKey(id));
  // Tested by type and not for truth, because a pick of the first option is stored as 0.
  const isAnswered = typeof pick === 'number';

  const choose = (index: number) => {
    // The first pick stands; a later one would overwrite both the stored index and the result.
    if (isAnswered) return;
    // null records that an answer was given but can't be judged, and in that case there is no
    // haptic feedback either.
    const isRight = hasRight ? index === right : null;
    if (hasRight) (isRight ? succeed : fail)();
    const name = nameOf(node);
    const values = new Map<string, UiValue>([[localKey(id), index]]);
    // Both entries go into one call, so the pick and its result are stored together. With option 1
    // right and option 2 picked, the map holds 2 under the local key and false under the name;
    // without a name it holds the pick alone.
    set(name === undefined ? values : values.set(name, isRight));
  };
  // The Collapsible is there from the start but closed, so that answering can open it. With
  // neither an explanation nor words in the children it is left out.
  return (
    <View style={[{ minWidth: 0 }, card, style]}>
      {question ? <Text style={[styles.question, { color: foreground }]}>{question}</Text> : null}
      <View role="radiogroup" aria-label={question} style={styles.options}>
        {options.map((label, index) => (
          <QuizOption
            key={index}
            label={label}
            isAnswered={isAnswered}
            isRight={index === right}
            isPicked={index === pick}
            isWrong={hasRight && index === pick && index !== right}
            onPress={() => choose(index)}
          />
        ))}
      </View>
      {(explanation || hasWords(children)) && (
        <Collapsible open={isAnswered}>
          <View style={styles.explanation}>
            {explanation ? <Text style={[type.detail, { color: foregroundSoft }]}>{explanation}</Text> : null}
            <UiChildren nodes={children} look={{ style: type.detail, color: foregroundSoft }} />
          </View>
        </Collapsible>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  question: { fontSize: 16, lineHeight: 22, fontWeight: '500', marginBottom: 10 },
  options: { gap: 6 },
  explanation: { paddingTop: 10, gap: 8 },
});
