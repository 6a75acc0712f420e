import { glyphOf, type StepMark } from '@/code/step-words/step';
import { StepGlyph } from '@/controls/step/step-glyph';

/** The glyph that stands for a kind of step. */
export const KindGlyph = ({ mark, open }: { mark: StepMark; open?: boolean }) => (
  <StepGlyph icon={glyphOf(mark)} open={open} />
);
