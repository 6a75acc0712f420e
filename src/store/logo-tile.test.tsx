import { fireEvent, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { AppLogo } from './logo-tile';

vi.mock('expo-image', () => ({ Image: ({ source, onLoad }: { source: string; onLoad: () => void }) => <img src={source} onLoad={onLoad} /> }));

it('a logo gets its white ground when it is there, not before', () => {
  const { container } = render(<AppLogo logoUrl="https://icons.example/mail.png" />);
  const ground = () => getComputedStyle(container.firstElementChild!).backgroundColor;
  expect(ground()).not.toBe('rgba(255, 255, 255, 1.00)');
  fireEvent.load(container.querySelector('img')!);
  expect(ground()).toBe('rgba(255, 255, 255, 1.00)');
});
