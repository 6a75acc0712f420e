/*
 * Builds pressable rows from a Button that holds a label, a spacer and a sign at the end. The two
 * kinds differ in how they treat work in progress: one disables its button, the other leaves it
 * enabled and holds back the press in its handler.
 */
import { Button } from '../button';
import { Image } from '../image';
import { disabled, foregroundStyle } from '../modifiers';
import { ProgressView } from '../progress-view';
import { HStack, Spacer } from '../stacks';
import { RowLabel } from './row-label';

interface ActionRowProps {
  title: string;
  subtitle?: string;
  destructive?: boolean;
  /**
   * Disables the row, and its spinner takes the place of the external arrow.
   */
  busy?: boolean;
  off?: boolean;
  /** Leads out of the app. */
  external?: boolean;
  onPress: () => void;
}

/**
 * Made once, so the image gets the same array on every render.
 */
const TERTIARY = [foregroundStyle({ type: 'hierarchical', style: 'tertiary' })];

/** A row that does something. */
export const ActionRow = ({ title, subtitle, destructive = false, busy = false, off, external, onPress }: ActionRowProps) => (
  <Button role={destructive ? 'destructive' : undefined} onPress={onPress} modifiers={[disabled(busy || off === true)]}>
    <HStack>
      <RowLabel title={title} subtitle={subtitle} destructive={destructive} />
      <Spacer />
      {busy ? <ProgressView /> : external && <Image systemName="arrow.up.right" size={13} modifiers={TERTIARY} />}
    </HStack>
  </Button>
);

interface QuietActionRowProps {
  title: string;
  onPress: () => void;
  busy?: boolean;
  /** Can't be done now. */
  unavailable?: boolean;
  destructive?: boolean;
}

/** A row that stays as it is while it works, and then ignores further presses. */
export const QuietActionRow = ({ title, onPress, busy = false, unavailable = false, destructive }: QuietActionRowProps) => (
  <Button
    role={destructive ? 'destructive' : undefined}
    onPress={() => {
      // Needed because the button stays enabled while busy, even if it is unavailable as well.
      if (!busy && !unavailable) onPress();
    }}
    modifiers={[disabled(unavailable && !busy)]}
  >
    <HStack>
      <RowLabel title={title} destructive={destructive} />
      <Spacer />
      {busy && <ProgressView />}
    </HStack>
  </Button>
);
