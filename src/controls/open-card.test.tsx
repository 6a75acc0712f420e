import IconFileText from '@tabler/icons-react-native/IconFileText';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Profiler } from 'react';
import { beforeAll, expect, it, vi } from 'vitest';

import { RowNearContext } from '@/foundation/visibility';

import { OpenCard } from './open-card';

// The image library needs a running app.
vi.mock('expo-image', () => ({ Image: () => null }));

const icon = { sf: 'doc.text', fallback: IconFileText } as const;
const busy = { label: 'Writing', scene: 'writing' } as const;

const pass = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 16) await act(() => vi.advanceTimersByTimeAsync(16));
};
const looks = () => [...document.querySelectorAll<HTMLElement>('[style*="scaleX"]')].map((part) => part.style.transform);

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
});

it('opens only once the thing is made', async () => {
  const onPress = vi.fn();
  const card = (isBusy: boolean) => (
    <OpenCard icon={icon} title="Plan" detail="4 pages" onPress={onPress} busy={isBusy ? busy : undefined} />
  );
  const { rerender } = render(card(true));
  fireEvent.click(screen.getByRole('button', { name: 'Plan, Writing' }));
  expect(onPress).not.toHaveBeenCalled();

  rerender(card(false));
  fireEvent.click(screen.getByRole('button', { name: 'Plan, 4 pages' }));
  expect(onPress).toHaveBeenCalledOnce();

  // The scene is still on its way out.
  expect(looks()).toHaveLength(3);
  await pass(260);
  expect(looks()).toHaveLength(0);
});

it('is pressed on its arrow, too', () => {
  render(<OpenCard icon={icon} title="Plan" detail="" onPress={() => {}} />);
  const card = screen.getByRole('button').parentElement!;
  const over = [...card.querySelectorAll('svg')].at(-1)!.parentElement!.parentElement!;
  expect(over.parentElement).toBe(card);
  expect(getComputedStyle(over).pointerEvents).toBe('none');
});

it('moves without being drawn again, and rests off screen', async () => {
  const onRender = vi.fn();
  const rows = (isNear: boolean) => (
    <RowNearContext value={isNear}>
      <Profiler id="card" onRender={onRender}>
        <OpenCard icon={icon} title="Plan" detail="" busy={busy} />
      </Profiler>
    </RowNearContext>
  );
  const { rerender } = render(rows(true));
  await pass(100);
  onRender.mockClear();
  const before = looks();
  await pass(200);
  expect(looks()).not.toEqual(before);
  expect(onRender).not.toHaveBeenCalled();

  rerender(rows(false));
  const resting = looks();
  await pass(200);
  expect(looks()).toEqual(resting);
});
