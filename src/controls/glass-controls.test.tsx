import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { withDelay } from 'react-native-reanimated';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { tap } from '@/foundation/haptics';

import { useAppearing } from './appear';
import { GlassButton } from './glass-button';
import { GlassPill } from './glass-pill';
import { IconButton } from './icon-button';

vi.mock('@/foundation/haptics', () => ({ tap: vi.fn() }));
vi.mock('react-native-reanimated', async (original) => {
  const engine = await original<typeof import('react-native-reanimated')>();
  return { ...engine, withDelay: vi.fn(engine.withDelay) };
});

const copy = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const check = { sf: 'checkmark', fallback: IconCheck } as const;

const onPress = vi.fn();

afterEach(cleanup);

beforeEach(() => {
  onPress.mockReset();
  vi.mocked(tap).mockClear();
  vi.mocked(withDelay).mockClear();
});

it('lets the controls of a row come one after the other and go at once', () => {
  for (const order of [0, 1, 2]) {
    const { rerender } = renderHook(({ isShown }) => useAppearing(isShown, order), {
      initialProps: { isShown: false },
    });
    rerender({ isShown: true });
    rerender({ isShown: false });
  }
  expect(vi.mocked(withDelay).mock.calls.map(([delay]) => delay)).toEqual([45, 90]);
});

describe('GlassButton', () => {
  it('gives the cue and then acts', () => {
    onPress.mockImplementation(() => expect(tap).toHaveBeenCalledOnce());
    render(<GlassButton icon={copy} label="Copy" onPress={onPress} />);
    fireEvent.click(screen.getByRole('button', { name: 'Copy' }));
    expect(onPress).toHaveBeenCalledOnce();
  });

  it('can neither be pressed nor found while hidden', () => {
    render(<GlassButton icon={copy} label="Copy" onPress={onPress} shown={false} />);
    expect(screen.queryByRole('button')).toBeNull();
    fireEvent.click(screen.getByLabelText('Copy'));
    expect(onPress).not.toHaveBeenCalled();
  });
});

describe('GlassPill', () => {
  const opacityOf = (pill: HTMLElement) => getComputedStyle(pill.parentElement!).opacity;

  it.each([
    ['shown', {}, '1', true],
    ['blocked', { blocked: true }, '1', false],
    ['covered', { covered: true }, '0', false],
    ['hidden', { shown: false }, '0', false],
  ])('when %s', (_case, state, opacity, isLive) => {
    render(<GlassPill icon={copy} label="Model" onPress={onPress} {...state} />);
    const pill = screen.getByLabelText('Model');
    expect(opacityOf(pill)).toBe(opacity);
    expect(screen.queryByRole('button') !== null).toBe(isLive);
    fireEvent.click(pill);
    expect(onPress).toHaveBeenCalledTimes(isLive ? 1 : 0);
    expect(tap).not.toHaveBeenCalled();
  });
});

describe('IconButton', () => {
  const isPopping = () => (screen.getByRole('button').firstElementChild as HTMLElement).style.opacity === '0';

  it('pops in every glyph but the first', () => {
    const { rerender } = render(<IconButton icon={copy} label="Copy" onPress={onPress} />);
    expect(isPopping()).toBe(false);
    rerender(<IconButton icon={check} label="Copied" onPress={onPress} />);
    expect(isPopping()).toBe(true);
    rerender(<IconButton icon={copy} label="Copy" onPress={onPress} />);
    expect(isPopping()).toBe(true);
  });

  it('says that it is disabled', () => {
    render(<IconButton icon={copy} label="Copy" onPress={onPress} disabled />);
    const button = screen.getByRole('button');
    expect(button.getAttribute('aria-disabled')).toBe('true');
    fireEvent.click(button);
    expect(onPress).not.toHaveBeenCalled();
  });
});
