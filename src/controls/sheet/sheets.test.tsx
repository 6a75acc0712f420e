import IconHistory from '@tabler/icons-react-native/IconHistory';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';

import { noteMove } from '@/app-state/place';
import { alertAfterLayer } from '@/foundation/layer-alerts';
import { showAlert } from '@/platform/alert';

import { NativeSheet } from './native-sheet';
import { SheetScroll } from './sheet-scroll';
import { UpdateActions } from './update-actions';
import { UpdateProgress } from './update-progress';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

it.each(['waits for it', 'has gone on to write'])('opens the header’s menu once its items have come, if the person still %s', async (now) => {
  const onOpen = vi.fn();
  const sheet = (items: { key: string; label: string }[] | null) => (
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <NativeSheet
        title="Plan"
        detail=""
        actions={[]}
        onClose={() => {}}
        menu={{ sf: 'clock', fallback: IconHistory, label: 'Versions', onOpen, items }}
      />
    </SafeAreaInsetsContext>
  );
  const { rerender } = render(sheet(null));
  fireEvent.click(screen.getByRole('button', { name: 'Versions' }));
  expect(onOpen).toHaveBeenCalledOnce();
  expect(document.querySelector('dialog')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Versions' }));
  const waits = now === 'waits for it';
  if (!waits) noteMove();
  rerender(sheet([{ key: '1', label: 'Version 1' }]));
  await act(async () => {});
  expect(screen.queryAllByText('Version 1')).toHaveLength(waits ? 1 : 0);
  if (!waits) return;
  // What comes by itself waits for the menu to close.
  alertAfterLayer('News');
  expect(showAlert).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('Version 1'));
  expect(showAlert).toHaveBeenCalledExactlyOnceWith('News', undefined);
});

it('begins at its top with each thing that it shows', () => {
  const sheet = (shows: string) => (
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <SheetScroll shows={shows}>
        <p>{shows}</p>
      </SheetScroll>
    </SafeAreaInsetsContext>
  );
  const { rerender, container } = render(sheet('One'));
  const view = container.firstElementChild!;
  view.scrollTop = 80;
  rerender(sheet('One'));
  expect(view.scrollTop).toBe(80);
  rerender(sheet('Two'));
  expect(view.scrollTop).toBe(0);
});

const answers = { onAction: vi.fn(), onDecline: vi.fn(), fill: 'black', ink: 'white', action: 'Update' };

it('takes no answer while it is busy', () => {
  render(<UpdateActions {...answers} busy decline={null} />);
  fireEvent.click(screen.getByRole('button', { name: 'Update' }));
  expect(answers.onAction).not.toHaveBeenCalled();
  expect(screen.getByRole('progressbar')).toBeTruthy();
  // The place of the missing link is kept, and hidden.
  expect(screen.getByText('Not now').closest('[aria-hidden="true"]')).toBeTruthy();
});

it.each([
  [-1, '0'],
  [0.336, '34'],
  [7, '100'],
])('tells a progress of %d as %s %%', (progress, told) => {
  render(<UpdateProgress progress={progress} label="Downloading" fill="black" />);
  expect(screen.getByRole('progressbar', { name: 'Downloading' }).getAttribute('aria-valuenow')).toBe(told);
});
