/*
 * Checks, in the light and in the dark scheme, that a card drawn on a sheet has another colour
 * than the sheet itself.
 */
import { act, render } from '@testing-library/react';
import { expect, it } from 'vitest';

import { chooseAppearance } from '@/foundation/appearance';
import { palettes } from '@/foundation/theme/palettes';

import { OnSheetContext, Surface } from './surface';

it.each(['light', 'dark'] as const)('can be told from the sheet that it lies on (%s)', (scheme) => {
  act(() => chooseAppearance(scheme));
  const { container } = render(
    <OnSheetContext value={true}>
      <Surface />
    </OnSheetContext>,
  );
  // A bare element painted in the sheet's colour lets the browser write both colours in its
  // computed form, so that two spellings of one colour could not pass as different.
  const sheet = document.createElement('p');
  sheet.style.backgroundColor = palettes[scheme].sheet;
  document.body.append(sheet);
  expect(getComputedStyle(container.firstElementChild!).backgroundColor).not.toBe(getComputedStyle(sheet).backgroundColor);
});
