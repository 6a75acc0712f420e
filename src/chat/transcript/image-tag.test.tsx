import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { BubbleMenuContext } from '@/reply/bubble-menu';

import { ImageTag } from './image-tag';

it('opens the menu of its bubble when it is held', async () => {
  const open = vi.fn();
  render(
    <BubbleMenuContext value={open}>
      <ImageTag attachment={{ id: 'a', name: 'plan.pdf', type: 'application/pdf', size: 9, url: 'https://example.com/plan.pdf' }} />
    </BubbleMenuContext>,
  );
  fireEvent.mouseDown(screen.getByRole('link'), { button: 0, buttons: 1 });
  await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
});
