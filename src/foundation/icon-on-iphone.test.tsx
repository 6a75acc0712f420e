/*
 * Draws two icons as on iOS 16.4 and tells symbol from fallback by what lands in the page: the
 * faked symbol leaves its name as text, the fallback an svg.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { Icon } from './icon';

vi.mock('react-native', async (original) => ({ ...(await original<object>()), Platform: { OS: 'ios', Version: '16.4' } }));
vi.mock('@/platform/symbol', () => ({ SystemSymbol: ({ name }: { name: string }) => <i>{name}</i> }));

it('draws a glyph of its own where an older iPhone lacks the symbol', () => {
  const drawn = (['checkmark', 'storefront'] as const).map((sf) => {
    const { container } = render(<Icon sf={sf} fallback={IconCheck} />);
    return [container.textContent, container.querySelectorAll('svg').length];
  });
  // `checkmark` comes out as a symbol, `storefront` as the fallback.
  expect(drawn).toEqual([['checkmark', 0], ['', 1]]);
});
