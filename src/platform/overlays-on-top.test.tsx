import { act, render } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';

import { onBackButton } from './back-button';
import { keepOverlaysOnTop } from './overlays-on-top';
import { DialogLayer } from './page/dialog-layer';
import { CallOverlay } from './web-rtc-overlay';

HTMLElement.prototype.showPopover ??= () => {};

let release = () => {};
afterEach(() => release());

/** What is open: a page, a menu over it, a call that fills the window or not. */
function Screen({ page, menu = false, covers = false, onBack }: { page: boolean; menu?: boolean; covers?: boolean; onBack: () => void }) {
  return (
    <>
      <CallOverlay covers={covers}>
        <Text>Call</Text>
      </CallOverlay>
      {page && (
        <DialogLayer onBack={onBack} isPage>
          <Text>Page</Text>
        </DialogLayer>
      )}
      {menu && (
        <DialogLayer onBack={() => {}}>
          <Text>Menu</Text>
        </DialogLayer>
      )}
    </>
  );
}

it('a call stays in reach on an opened page, and takes the keys while it covers that', () => {
  release = keepOverlaysOnTop();
  const onBack = vi.fn();
  const { getByText, rerender } = render(<Screen page={false} onBack={onBack} />);
  const dialogOfCall = () => getByText('Call').closest('dialog')?.textContent;
  expect(dialogOfCall()).toBeUndefined();
  rerender(<Screen page menu onBack={onBack} />);
  expect(dialogOfCall()).toContain('Page');

  const escape = () => act(() => void document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })));
  rerender(<Screen page covers onBack={onBack} />);
  const shrink = vi.fn(() => true);
  const end = onBackButton(shrink);
  escape();
  end();
  expect([shrink, onBack].map((each) => each.mock.calls.length)).toEqual([1, 0]);
  rerender(<Screen page onBack={onBack} />);
  escape();
  expect(onBack).toHaveBeenCalledOnce();

  rerender(<Screen page={false} onBack={onBack} />);
  expect(getByText('Call').isConnected).toBe(true);
});

it('what came over an opened page outlives it, also without a call', () => {
  release();
  const drawn = (isOpen: boolean) => (
    <>
      {isOpen && (
        <DialogLayer onBack={() => {}} isPage>
          <Text>Page</Text>
        </DialogLayer>
      )}
      <CallOverlay>
        <Text>Note</Text>
      </CallOverlay>
    </>
  );
  const { getByText, rerender } = render(drawn(true));
  rerender(drawn(false));
  expect(getByText('Note').isConnected).toBe(true);
});
