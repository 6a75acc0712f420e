import { fireEvent, render, screen } from '@testing-library/react';
import { useImperativeHandle, useState, type ReactNode, type Ref } from 'react';
import { expect, it, vi } from 'vitest';

import { Button } from './button';
import { SwipeActions } from './swipe-actions';
import { Text } from './text';

interface RowProps {
  ref: Ref<object>;
  children: ReactNode;
  renderRightActions: () => ReactNode;
  onSwipeableWillOpen: () => void;
}

/** Without a layout the real one has nowhere to go. */
function Row({ ref, children, renderRightActions, onSwipeableWillOpen }: RowProps) {
  const [isOpen, setIsOpen] = useState(false);
  useImperativeHandle(ref, () => ({
    openRight() {
      onSwipeableWillOpen();
      setIsOpen(true);
    },
    close: () => setIsOpen(false),
  }));
  return (
    <div role="row" aria-expanded={isOpen}>
      {children}
      {renderRightActions()}
    </div>
  );
}
vi.mock('react-native-gesture-handler/ReanimatedSwipeable', () => ({ default: Row, SwipeDirection: {} }));

it('closes the row that stands open when another opens, and by a press beside it', () => {
  render(
    ['One', 'Two'].map((name) => (
      <SwipeActions key={name}>
        <Text>{name}</Text>
        <SwipeActions.Actions edge="trailing">
          <Button label={`Forget ${name}`} />
        </SwipeActions.Actions>
      </SwipeActions>
    )),
  );
  const open = (name: string) => {
    fireEvent.focus(screen.getByRole('button', { name: `Forget ${name}` }));
    return screen.getAllByRole('row').map((row) => row.getAttribute('aria-expanded'));
  };
  expect(open('One')).toEqual(['true', 'false']);
  expect(open('Two')).toEqual(['false', 'true']);
  expect(open('Two')).toEqual(['false', 'true']);

  fireEvent.pointerDown(screen.getByText('One'));
  expect(screen.getAllByRole('row').map((row) => row.getAttribute('aria-expanded'))).toEqual(['false', 'false']);
});
