import { cleanup, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';

import { FileBody } from './file-body';

vi.mock('@clerk/expo', () => ({}));

afterEach(cleanup);

const show = (name: string, text: string) =>
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <FileBody landed file={{ name, type: '', size: 0, url: `data:,${encodeURIComponent(text)}` }} />
    </SafeAreaInsetsContext>,
  );

it('fetches no picture that a long text names in its code', async () => {
  const cat = '![A cat][cat]\n\n```\n[cat]: https://a.example/a.png\n```';
  const { container } = show('a.md', `First.\n\n${cat}\n\n${'More.\n\n'.repeat(3000)}`);
  await screen.findByText('First.');
  expect(container.textContent).toContain('A cat');
  expect(container.querySelector('img')).toBeNull();
});

it('shows the pictures that a file holds', async () => {
  const outputs = [{ output_type: 'display_data', data: { 'image/png': 'iVBORw0KGgo=' } }];
  const { container } = show('a.ipynb', JSON.stringify({ nbformat: 4, cells: [{ cell_type: 'code', source: 'plot()', outputs }] }));
  await vi.waitFor(() => expect(container.querySelector('img')?.src).toMatch(/^data:image\/png/));
});
