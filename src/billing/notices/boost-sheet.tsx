/*
 * Arranges a boost's ready-made words in a hero panel, with one button below. It reads no clock:
 * the caller renders it again with new values as time goes on.
 */
import IconBoltFilled from '@tabler/icons-react-native/IconBoltFilled';

import { Icon } from '@/foundation/icon';

import { HeroFigure, HeroFoot, HeroPanel, HeroSheet } from './hero-sheet';
import { PlanMeter } from './plan-meter';

interface BoostSheetProps {
  /** Such as "2×". */
  figure: string;
  title: string;
  subtext: string | null;
  until: string | null;
  /**
   * Also names the meter, which falls back to "Time left" without it.
   */
  timeLeft: string | null;
  /** From 0 to 1. */
  remaining: number | null;
  onDone: () => void;
}

/** Tells by how much limits are raised, and for how long. */
export function BoostSheet({ figure, title, subtext, until, timeLeft, remaining, onDone }: BoostSheetProps) {
  // The meter and the foot depend on different values. A live boost with an end but no known start
  // has no share, so the meter is left out while the foot still tells the time.
  return (
    <HeroSheet
      hero={
        <HeroPanel>
          <Icon sf="bolt.fill" fallback={IconBoltFilled} size={22} ink="primaryForeground" />
          <HeroFigure label={`Limits boosted ${figure}`}>{figure}</HeroFigure>
          {remaining !== null && <PlanMeter share={remaining} inverted from={0} label={timeLeft ?? 'Time left'} />}
          <HeroFoot start={until} end={timeLeft} />
        </HeroPanel>
      }
      title={title}
      body={subtext}
      action="Got it"
      onAction={onDone}
    />
  );
}
