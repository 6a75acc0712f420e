import { badge, lineLimit } from '../modifiers';
import { NavigationLink } from '../navigation-link';
import { HStack, Spacer } from '../stacks';
import { Text } from '../text';
import { QUIET } from './bare-row';
import { RowLabel } from './row-label';

interface NavRowProps {
  /** The route of the page that the row opens. */
  value: string;
  title: string;
  subtitle?: string;
  /** Stands at the end of the row. */
  detail?: string;
  badgeText?: string;
}

const DETAIL = [QUIET, lineLimit(1)];

export const NavRow = ({ value, title, subtitle, detail, badgeText }: NavRowProps) => (
  <NavigationLink value={value} modifiers={[badge(badgeText)]}>
    <HStack>
      <RowLabel title={title} subtitle={subtitle} />
      <Spacer />
      {detail ? <Text modifiers={DETAIL}>{detail}</Text> : null}
    </HStack>
  </NavigationLink>
);
