/*
 * Reads a weather report along with its error, and counts as a step only once it has ended without
 * a forecast.
 */
import IconCloudFilled from '@tabler/icons-react-native/IconCloudFilled';

import { text } from '@/foundation/readers';

import { hasForecast, readWeatherReport } from '../readers/weather';
import { hasWorked, inWords, stepKind, type Raw } from './step-kind';

const words = {
  doing: 'Checking the weather',
  done({ error, place }: { error?: string; place?: string }) {
    // The error goes first, so a failed check never claims the place it was for.
    if (error) return "Couldn't check the weather";
    return place ? `Checked the weather in ${place}` : 'Checked the weather';
  },
};

export const weather = stepKind({
  read: (raw: Raw) => ({ ...readWeatherReport(raw), error: text(raw.error) }),
  glyph: { sf: 'cloud.sun.fill', fallback: IconCloudFilled },
  ...words,
  // With one success the place is left out, since the steps may name different ones.
  all: (steps) => (steps.some(hasWorked) ? 'Checked the weather' : inWords(words, steps[0])),
  isStep: (step) => !step.pending && !hasForecast(step),
  isAnswer: true,
});
