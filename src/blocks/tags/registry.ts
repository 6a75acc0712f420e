import type { UiRegistry } from '../frame/runtime';
import { UiImage } from '../pieces/pictures';

import { UiBadgeBlock } from './badge';
import { UiButton } from './button';
import { UiCallout } from './callout';
import { UiCard } from './card';
import { UiCarousel } from './carousel';
import { UiChart } from './chart';
import { UiCheck } from './check';
import { UiChecklist } from './checklist';
import { UiChoice } from './choice';
import { UiCol } from './col';
import { UiDetails } from './details';
import { UiDivider } from './divider';
import { UiGrid } from './grid';
import { UiHeading } from './heading';
import { UiIconBlock } from './icon';
import { UiInput } from './input';
import { UiItem } from './item';
import { UiList } from './list';
import { UiProgress } from './progress';
import { UiQuiz } from './quiz';
import { UiQuote } from './quote';
import { UiRating } from './rating';
import { UiRow } from './row';
import { UiSlider } from './slider';
import { UiSpacer } from './spacer';
import { UiStat } from './stat';
import { UiStep } from './step';
import { UiSteps } from './steps';
import { UiTable } from './table';
import { UiTabs } from './tabs';
import { UiText } from './text';
import { UiToggle } from './toggle';

/** What draws each tag. Tags that are not here draw what they hold. */
export const UI_REGISTRY: UiRegistry = new Map([
  ['card', UiCard],
  ['row', UiRow],
  ['col', UiCol],
  ['grid', UiGrid],
  ['carousel', UiCarousel],
  ['spacer', UiSpacer],
  ['divider', UiDivider],
  ['tabs', UiTabs],
  ['details', UiDetails],
  ['steps', UiSteps],
  ['step', UiStep],
  ['heading', UiHeading],
  ['text', UiText],
  ['quote', UiQuote],
  ['callout', UiCallout],
  ['badge', UiBadgeBlock],
  ['icon', UiIconBlock],
  ['stat', UiStat],
  ['progress', UiProgress],
  ['rating', UiRating],
  ['image', UiImage],
  ['list', UiList],
  ['item', UiItem],
  ['table', UiTable],
  ['chart', UiChart],
  ['button', UiButton],
  ['input', UiInput],
  ['slider', UiSlider],
  ['choice', UiChoice],
  ['toggle', UiToggle],
  ['checklist', UiChecklist],
  ['check', UiCheck],
  ['quiz', UiQuiz],
]);
