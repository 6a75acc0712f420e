/*
 * Shows a labelled value with digits of equal width, so that figures line up from row to row.
 */
import { LabeledContent } from '@/kit/labeled-content';
import { monospacedDigit } from '@/kit/modifiers';
import { Text } from '@/kit/text';

const DIGITS = [monospacedDigit()];

export const Figure = ({ label, value }: { label: string; value: string }) => (
  <LabeledContent label={label}>
    <Text modifiers={DIGITS}>{value}</Text>
  </LabeledContent>
);
