import { LabeledContent } from '../labeled-content';
import { badge, lineLimit } from '../modifiers';
import { NavigationLink } from '../navigation-link';
import { Text } from '../text';
import { QUIET } from './bare-row';
import { RowLabel } from './row-label';

interface NavRowProps {
  /** The route of the page that the row opens. */
  value: string;
  title: string;
  subtitle?: string;
  /** Stands at the end of the row, or below the title where a line can't hold both. */
  detail?: string;
  badgeText?: string;
}

const DETAIL = [QUIET, lineLimit(1)];

export function NavRow({ value, title, subtitle, detail, badgeText }: NavRowProps) {
  const label = <RowLabel title={title} subtitle={subtitle} />;
  return (
    <NavigationLink value={value} modifiers={[badge(badgeText)]}>
      {detail ? (
        <LabeledContent label={label}>
          <Text modifiers={DETAIL}>{detail}</Text>
        </LabeledContent>
      ) : (
        label
      )}
    </NavigationLink>
  );
}
