import { act, render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';

import type * as phone from './reachable-view';

it('takes the keyboard of a phone away from a field that goes out of reach, and from no other', async () => {
  // Without its ending, the browser's file would be found.
  const file = './reachable-view.tsx';
  const { ReachableView } = (await import(/* @vite-ignore */ file)) as typeof phone;
  const draw = (isReachable: boolean) => (
    <>
      <ReachableView isReachable={isReachable}>
        <input aria-label="Answer" />
      </ReachableView>
      <input aria-label="Message" />
    </>
  );
  const { rerender } = render(draw(true));
  for (const [name, keeps] of [['Answer', false], ['Message', true]] as const) {
    rerender(draw(true));
    const field = screen.getByLabelText(name);
    act(() => field.focus());
    rerender(draw(false));
    expect(document.activeElement === field, name).toBe(keeps);
  }
});
