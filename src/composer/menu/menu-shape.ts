import type { Computer } from '@/code/computers/computer';
import type { ComputerOption } from '@/code/computers/use-computer-option';

import type { MenuShape } from './geometry';
import { MENU_WIDTH, WIDE_MENU_WIDTH } from './measures';

type ComputerChoice =
  | { kind: 'computer'; computer: Computer; on: boolean; reachable: boolean }
  | { kind: 'stop' };

type Offer = Pick<ComputerOption, 'offered' | 'computers' | 'current'>;

/** What the computer row drops down. */
export function computerChoices(option: Offer | null): ComputerChoice[] {
  if (!option?.offered) return [];
  const { computers, current } = option;
  const choices = computers.map((computer): ComputerChoice => {
    const on = computer.id === current?.deviceId;
    return { kind: 'computer', computer, on, reachable: on || computer.online };
  });
  return current ? [...choices, { kind: 'stop' }] : choices;
}

/** Camera, photos, files, library, skills and plugins, and the model. */
const BASE_ROWS = 6;

/** How large the menu's card has to be. */
export const menuShapeFor = (option: Offer | null): MenuShape =>
  option?.offered
    ? { rows: BASE_ROWS + 1, dropRows: computerChoices(option).length, width: WIDE_MENU_WIDTH }
    : { rows: BASE_ROWS, dropRows: 0, width: MENU_WIDTH };
