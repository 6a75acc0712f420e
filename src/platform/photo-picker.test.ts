import { expect, it, vi } from 'vitest';

import { chooseFiles } from './file-chooser.web';
import { photoPicker } from './photo-picker.web';

vi.mock('./file-chooser.web', () => ({ chooseFiles: vi.fn() }));
vi.mock('./picture-size.web', () => ({ pictureSize: async () => ({ width: 1, height: 1 }) }));

it('takes every photo that was picked in a browser', async () => {
  const files = Array.from({ length: 12 }, (_, n) => new File(['x'], `${n}.png`, { type: 'image/png' }));
  vi.mocked(chooseFiles).mockResolvedValue(files);
  expect(await photoPicker.pick(['images'], 10)).toHaveLength(12);
});
