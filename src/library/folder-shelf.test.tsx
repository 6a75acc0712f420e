import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { FolderShelf } from './folder-shelf';

const phone = { width: 390, height: 844, scale: 2, fontScale: 1 };

vi.mock('react-native', async (original) => ({ ...(await original<object>()), useWindowDimensions: () => phone }));
vi.mock('@/kit/pages/use-open-page', () => ({ useOpenPage: () => vi.fn() }));
vi.mock('./host', () => ({
  useLibraryHost: () => ({ folders: [{ id: 'project:1', name: 'Kitchen garden', projectId: '1' }] }),
}));

it.each([
  [390, 1, 'Kitchen gardenProject'],
  [320, 1, 'Kitchen garden'],
  [390, 1.5, 'Kitchen garden'],
  [820, 1.5, 'Kitchen gardenProject'],
])('a tile %d wide window with text of %d leaves the room to the name', (width, fontScale, words) => {
  Object.assign(phone, { width, fontScale });
  render(<FolderShelf layout="grid" />);
  expect(screen.getByRole('button', { name: 'Open project folder Kitchen garden' }).textContent).toBe(words);
});
