/*
 * Draws one request as a row that links to its own page, with the model and date on the left and
 * the cost on the right. The id goes into the link's route.
 */
import { font, layoutPriority, lineLimit, monospacedDigit, multilineTextAlignment } from '@/kit/modifiers';
import { NavigationLink } from '@/kit/navigation-link';
import { routeOf } from '@/kit/pages/routes';
import { QUIET } from '@/kit/rows/bare-row';
import { RowLabel } from '@/kit/rows/row-label';
import { HStack, Spacer, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

export const REQUEST_ROUTE = 'usage/request';

interface LedgerRowProps {
  id: string;
  model: string;
  date: string;
  cost: string;
  /**
   * Without it, or when it is empty, the cost stands alone.
   */
  detail?: string;
}

/** The label gives way, as part of a figure says something else. */
const FIGURES = [layoutPriority(1)];
/**
 * Held to one line, unlike the detail, which may wrap and then keeps to the trailing edge.
 */
const FIGURE = [monospacedDigit(), lineLimit(1)];
const DETAIL = [font({ textStyle: 'subheadline' }), QUIET, monospacedDigit(), multilineTextAlignment('trailing')];

/** One request in a list, which opens its page. */
export const LedgerRow = ({ id, model, date, cost, detail }: LedgerRowProps) => (
  <NavigationLink value={routeOf(REQUEST_ROUTE, id)}>
    <HStack>
      <RowLabel title={model} subtitle={date} />
      <Spacer />
      <VStack alignment="trailing" spacing={2} modifiers={FIGURES}>
        <Text modifiers={FIGURE}>{cost}</Text>
        {detail && <Text modifiers={DETAIL}>{detail}</Text>}
      </VStack>
    </HStack>
  </NavigationLink>
);
