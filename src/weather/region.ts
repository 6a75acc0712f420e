/** The region that a language tag such as "en-US" names. */
export function regionOf(tag: string): string | null {
  for (const part of tag.split(/[-_]/).slice(1)) {
    // What follows a single letter is an extension, such as a calendar.
    if (part.length === 1) return null;
    if (/^[a-z]{2}$/i.test(part)) return part.toUpperCase();
  }
  return null;
}

const IMPERIAL_REGIONS = ['US', 'LR', 'MM'];

/** The units that people use where the phone is set to, if it says. */
export function regionUnits(): 'metric' | 'imperial' | null {
  try {
    const region = regionOf(new Intl.DateTimeFormat().resolvedOptions().locale);
    return region === null ? null : IMPERIAL_REGIONS.includes(region) ? 'imperial' : 'metric';
  } catch {
    return null;
  }
}
