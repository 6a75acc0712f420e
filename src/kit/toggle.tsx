import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ToggleSwitch } from '@/controls/toggle-switch';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_WIDTH, NO_GROW } from './flex';
import { LabelText } from './label-text';
import { MenuRow, useMenu } from './menu-sheet';
import type { Modifiers } from './modifiers';
import { PlainContent, useSlot } from './place';
import { RowChrome, SectionCard } from './row';
import { useParsed } from './use-parsed';

interface ToggleProps {
  isOn?: boolean;
  label?: string;
  /** The name of a symbol, drawn in menus. */
  systemImage?: string;
  onIsOnChange?: (isOn: boolean) => void;
  /** Drawn in place of the label. */
  children?: ReactNode;
  modifiers?: Modifiers;
}

export function Toggle({ isOn = false, label, systemImage, onIsOnChange, children, modifiers }: ToggleProps) {
  const slot = useSlot();
  const menu = useMenu();
  const around = useEnv();
  const parsed = useParsed(modifiers);
  const { foreground, switchOn, switchThumb } = useColors();
  const { env, a11y } = parsed;
  const disabled = env?.disabled ?? around.disabled;
  const name = a11y.label ?? label;
  const flip = () => onIsOnChange?.(!isOn);

  if (slot === 'menu') {
    return (
      <MenuRow label={label} symbol={systemImage} checked={isOn} disabled={disabled} onPress={() => menu.choose(flip)}>
        {children}
      </MenuRow>
    );
  }

  const isRow = slot === 'section' || slot === 'form';
  const track = (
    <ToggleSwitch
      value={isOn}
      onChange={(next) => onIsOnChange?.(next)}
      accessibilityLabel={name ?? ''}
      disabled={disabled}
      // The row itself is the switch that screen readers find.
      part={isRow}
      inks={{ on: env?.tint ?? switchOn, off: withAlpha(foreground, 0.16), thumb: switchThumb }}
    />
  );
  const face =
    (env?.labelsHidden ?? around.labelsHidden) ? null : children !== undefined ? (
      <PlainContent>{children}</PlainContent>
    ) : label !== undefined ? (
      <LabelText label={label} env={env} />
    ) : null;

  if (isRow) {
    const row = (
      <RowChrome
        parsed={parsed}
        role="switch"
        label={name}
        state={{ 'aria-checked': isOn }}
        disabled={disabled}
        onPress={flip}
        trailing={track}
      >
        {face}
      </RowChrome>
    );
    return slot === 'form' ? <SectionCard>{row}</SectionCard> : row;
  }
  return (
    <Dressed parsed={parsed} grow={face ? GROW_WIDTH : NO_GROW} named>
      {(style) =>
        face ? (
          <View style={[styles.line, style]}>
            <View style={styles.face}>{face}</View>
            {track}
          </View>
        ) : (
          <View style={style}>{track}</View>
        )
      }
    </Dressed>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  face: { flex: 1, minWidth: 0 },
});
