import { badge, fixedSize, lineLimit } from '../modifiers';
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
const WHOLE = [fixedSize()];

export const NavRow = ({ value, title, subtitle, detail, badgeText }: NavRowProps) => (
  <NavigationLink value={value} modifiers={[badge(badgeText)]}>
    <HStack>
      {/* Where there is no room for both, the longer one gives way. */}
      <HStack modifiers={!subtitle && detail && detail.length > title.length ? WHOLE : undefined}>
        <RowLabel title={title} subtitle={subtitle} />
      </HStack>
      <Spacer />
      {detail ? <Text modifiers={DETAIL}>{detail}</Text> : null}
    </HStack>
  </NavigationLink>
);
