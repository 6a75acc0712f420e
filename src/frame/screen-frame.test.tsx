import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { ScreenFrame } from './screen-frame';

const router = vi.hoisted(() => ({ canGoBack: () => true, back: vi.fn() }));
vi.mock('expo-router', () => ({ router }));

it('what is pulled down on a phone has a button in a wide window', () => {
  Element.prototype.animate ??= vi.fn();
  vi.stubGlobal('visualViewport', { width: 1280, height: 800, scale: 1 });
  window.dispatchEvent(new Event('resize'));
  render(<ScreenFrame name="files" isHeld={false}>What it holds</ScreenFrame>);
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  expect(router.back).toHaveBeenCalledOnce();
});
