import { createContext, useContext } from 'react';

import { createThemedStyles, textHalo } from '@/foundation/theme/theme';

/** On around prose that reads as secondary, such as the work log of a reply. */
export const SoftProseContext = createContext(false);

/** The inks of replies in the present theme. Over a picture a halo keeps words readable. */
export const useReplyInk = createThemedStyles((colors, { pictured }) => {
  const halo = pictured && textHalo(colors);
  return {
    text: { color: colors.foreground, ...halo },
    soft: { color: colors.foregroundSoft, ...halo },
    muted: { color: colors.foregroundMuted, ...halo },
    link: {
      color: colors.foreground,
      textDecorationLine: 'underline',
      textDecorationColor: colors.foregroundMuted,
      ...halo,
    },
    del: { color: colors.foregroundSoft, textDecorationLine: 'line-through', ...halo },
    codeSpan: { backgroundColor: pictured ? colors.bubble : colors.border },
    keyword: { color: colors.foreground },
    type: { color: colors.foreground },
    string: { color: colors.foregroundSoft },
    number: { color: colors.foregroundSoft },
    variable: { color: colors.foregroundSoft },
    comment: { color: colors.foregroundMuted },
    rule: { backgroundColor: colors.border },
    quoteBar: { backgroundColor: colors.input },
    hairline: { backgroundColor: colors.hairline },
  };
});

export type Inks = ReturnType<typeof useReplyInk>;

const softened = new WeakMap<Inks, Inks>();

function soften(ink: Inks): Inks {
  let soft = softened.get(ink);
  if (!soft) softened.set(ink, (soft = { ...ink, text: ink.soft }));
  return soft;
}

/** The inks for the prose here: within `SoftProseContext` the main ink is the soft one. */
export function useInk(): Inks {
  const ink = useReplyInk();
  return useContext(SoftProseContext) ? soften(ink) : ink;
}
