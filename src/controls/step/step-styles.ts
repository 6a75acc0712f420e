/*
 * Builds the themed styles that step rows, their labels and the rail beside an open step share,
 * and works out how tall a line of step text is drawn. The sizes come from step-line, so the rows'
 * minimum height and the text's line height rest on the same figure.
 */
import { createThemedStyles, textHalo } from '@/foundation/theme/theme';
import { useTextScale } from '@/foundation/theme/text-scale';

import { STEP_ROW_BLEED, STEP_ROW_HEIGHT, STEP_TEXT_SCALE, stepShape } from './step-line';

const RAIL_INSET = 8.5;
/**
 * Counted twice below, as the line is positioned absolutely and takes no room: the rail's padding
 * adds it to RAIL_PAD. What stands beside the rail thus starts 8.5 + 1 + 16 = 25.5 points in.
 */
const RAIL_LINE = 1;
/** Between the rail and what it runs beside. */
const RAIL_PAD = 16;

export const useStepStyles = createThemedStyles((colors, { pictured }) => ({
  row: {
    minHeight: STEP_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: STEP_ROW_BLEED,
  },
  hug: { alignSelf: 'flex-start', marginHorizontal: -STEP_ROW_BLEED },
  bleed: { marginHorizontal: -STEP_ROW_BLEED },
  capped: { alignSelf: 'flex-start', maxWidth: '100%' },
  label: { ...stepShape, color: colors.foregroundMuted, ...(pictured && textHalo(colors)) },
  labelStrong: { color: colors.foreground },
  labelOpen: { color: colors.foregroundSoft },
  rail: { marginLeft: RAIL_INSET, paddingLeft: RAIL_LINE + RAIL_PAD, marginBottom: 6 },
  railTight: { marginBottom: 4 },
  railLine: { position: 'absolute', top: 0, bottom: 0, left: 0, width: RAIL_LINE, backgroundColor: colors.hairline },
}));

/** The height of one line of step text as it is drawn. */
export const useStepLineHeight = () => STEP_ROW_HEIGHT * useTextScale(STEP_TEXT_SCALE);
