import { render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';

import { useNativeText } from '@/kit/rows/native-text';

import { PerksSection } from './perks-section';

const PRIZE = { id: 'k57d8s9f8s7d6f5s7d6f5s7d6f5sd76f', name: '1 month of Velmar', status: 'review', error: 'We look at big prizes first.' };

function Perks() {
  const code = useNativeText();
  const perks = { code, edit: code.typed, redeem: async () => {}, isRedeeming: false, canRedeem: false, notice: null };
  return <PerksSection perks={{ ...perks, prizes: [PRIZE], activate: async () => {}, activating: null }} />;
}

it('never cuts the id of a prize, by which support finds it', () => {
  render(<Perks />);
  expect(getComputedStyle(screen.getByText(`${PRIZE.error} Prize ID: ${PRIZE.id}`)).textOverflow).not.toBe('ellipsis');
});
