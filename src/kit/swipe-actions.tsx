import { useEffect, useId, useRef, useState, type ReactElement, type ReactNode, type RefObject } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Swipeable, { SwipeDirection, type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';

import { commit } from '@/foundation/haptics';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { closeByTouchBeside, ignoreRelease } from '@/platform/taps';

import { Button, type ButtonProps } from './button';
import { elementsOf, flatten } from './children';
import { Glyph } from './glyph';
import { glyphOf } from './glyphs';
import { inkOf } from './inks';
import { modifierOf } from './modifiers';
import { ripple } from './press-look';
import { RowActionsContext } from './row-actions';

const PANE_WIDTH = 84;
const HELD = 'rgba(255, 255, 255, 0.2)';
/** The row moves less than the finger, and opens when it is let go beyond so many points. */
const FRICTION = 1.6;
const OPENS_AT = 42;
/** The touch that closes a row becomes a click only after that, which must not press the row. */
const CLICK_WAIT_MS = 100;

type Row = RefObject<SwipeableMethods | null>;

/** The row that was opened last. */
let latest: Row | null = null;

/** Only one row stands open at a time. */
function closeOthers(row: Row) {
  if (latest !== row) latest?.current?.close();
  latest = row;
}

interface ActionsProps {
  edge?: 'leading' | 'trailing';
  /** `Button`s, read for what they say and do. */
  children?: ReactNode;
}

/** Says what a swipe shows. Draws nothing by itself. */
const Actions = (_: ActionsProps) => null;

interface PanesProps {
  /** The id of the row. */
  row: string;
  buttons: readonly ReactElement<ButtonProps>[];
  open: () => void;
  close: () => void;
}

const Panes = ({ row, buttons, open, close }: PanesProps) => (
  <View style={styles.panes}>
    {buttons.map(({ props }, index) => (
      <Pane
        key={index}
        {...props}
        row={row}
        onFocus={open}
        onBlur={close}
        onPress={() => {
          close();
          props.onPress?.();
        }}
      />
    ))}
  </View>
);

/**
 * A row with buttons behind its ends, which a swipe shows. Screen readers offer them as actions of the row, and keys reach
 * them one by one.
 */
export function SwipeActions({ children }: { children?: ReactNode }) {
  const row = useRef<SwipeableMethods>(null);
  const id = useId();
  const [openAt, setOpenAt] = useState<'leading' | 'trailing' | null>(null);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);

  const declared = elementsOf(children, Actions);
  const content = flatten(children).filter((child) => typeof child !== 'object' || child.type !== Actions);
  const buttonsAt = (edge: 'leading' | 'trailing') =>
    declared
      .filter(({ props }) => (props.edge === 'leading') === (edge === 'leading'))
      .flatMap(({ props }) => elementsOf(props.children, Button));
  const leading = buttonsAt('leading');
  const trailing = buttonsAt('trailing');

  const close = () => row.current?.close();

  const box = useRef<View>(null);
  const isOpen = openAt !== null;
  useEffect(() => (isOpen ? closeByTouchBeside(box.current!, () => row.current?.close()) : undefined), [isOpen]);

  const swipeable = (
    <Swipeable
      ref={row}
      friction={FRICTION}
      leftThreshold={OPENS_AT}
      rightThreshold={OPENS_AT}
      overshootLeft={false}
      overshootRight={false}
      renderLeftActions={
        leading.length > 0 ? () => <Panes row={id} buttons={leading} open={() => row.current?.openLeft()} close={close} /> : undefined
      }
      renderRightActions={
        trailing.length > 0 ? () => <Panes row={id} buttons={trailing} open={() => row.current?.openRight()} close={close} /> : undefined
      }
      onSwipeableOpenStartDrag={ignoreRelease}
      onSwipeableCloseStartDrag={ignoreRelease}
      onSwipeableWillOpen={(moves) => {
        clearTimeout(closing.current);
        closeOthers(row);
        commit();
        setOpenAt(moves === SwipeDirection.RIGHT ? 'leading' : 'trailing');
      }}
      onSwipeableWillClose={() => {
        closing.current = setTimeout(() => setOpenAt(null), CLICK_WAIT_MS);
      }}
    >
      {/* A press on an open row closes it, and does nothing else. */}
      <View id={id} style={isOpen && styles.untouchable}>
        <RowActionsContext
          value={[...leading, ...trailing].map(({ props }) => ({ label: props.label ?? '', run: () => props.onPress?.() }))}
        >
          {content}
        </RowActionsContext>
      </View>
    </Swipeable>
  );
  return (
    <View ref={box}>
      {swipeable}
      {openAt === 'leading' &&
        leading.map(({ props }, index) => (
          <PressArea
            key={index}
            at={index * PANE_WIDTH}
            onPress={() => {
              close();
              props.onPress?.();
            }}
          />
        ))}
    </View>
  );
}

/** Takes the presses of a leading button: the layer of the trailing ones lies over it, unseen. */
const PressArea = ({ at, onPress }: { at: number; onPress: () => void }) => (
  <Pressable
    {...ripple(HELD)}
    aria-hidden
    focusable={false}
    tabIndex={-1}
    onPress={onPress}
    style={({ pressed }) => [styles.pressArea, { left: at }, pressed && styles.held]}
  />
);

SwipeActions.Actions = Actions;

/** Browsers read out with the button which row it belongs to. */
const describedBy = (row: string): object => ({ 'aria-describedby': row });

interface PaneProps extends ButtonProps {
  row: string;
  onFocus: () => void;
  onBlur: () => void;
}

function Pane({ row, label, systemImage, role, modifiers, onPress, onFocus, onBlur }: PaneProps) {
  const colors = useColors();
  const tinted = inkOf(modifierOf(modifiers, 'tint')?.tint, colors);
  const ground = tinted ?? (role === 'destructive' ? colors.danger : colors.foregroundMuted);
  // The primary colour is white in the dark.
  const ink = ground === colors.primary ? colors.primaryForeground : '#ffffff';
  return (
    <Pressable
      {...ripple(HELD)}
      {...describedBy(row)}
      role="button"
      aria-label={label}
      onPress={onPress}
      onFocus={onFocus}
      onBlur={onBlur}
      style={[styles.pane, { backgroundColor: ground }]}
    >
      {glyphOf(systemImage) && <Glyph name={systemImage} size={20} color={ink} />}
      {label !== undefined && (
        <Text numberOfLines={1} style={[styles.label, { color: ink }]}>
          {label}
        </Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panes: { flexDirection: 'row' },
  pane: { width: PANE_WIDTH, alignItems: 'center', justifyContent: 'center', gap: 4, outlineOffset: -3 },
  label: { ...typography.caption, fontWeight: '600' },
  pressArea: { position: 'absolute', top: 0, bottom: 0, width: PANE_WIDTH },
  held: { backgroundColor: HELD },
  untouchable: { pointerEvents: 'none' },
});
