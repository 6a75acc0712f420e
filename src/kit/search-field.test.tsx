import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { makeDialog, showDialog } from '@/platform/page/modal-dialog';

import { SearchField } from './search-field';

it('gives up its words at Escape, and the page around it only at the next', () => {
  const dialog = makeDialog();
  const onBack = vi.fn();
  const onChange = vi.fn();
  const close = showDialog(dialog, onBack);
  render(<SearchField onChange={onChange} />, { container: dialog });
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Search' });
  fireEvent.change(field, { target: { value: 'tide' } });
  const escape = () => fireEvent.keyDown(field, { key: 'Escape' });

  escape();
  expect(field.value).toBe('');
  expect(onChange).toHaveBeenLastCalledWith('');
  expect(onBack).not.toHaveBeenCalled();
  escape();
  expect(onBack).toHaveBeenCalledOnce();
  close();
});
