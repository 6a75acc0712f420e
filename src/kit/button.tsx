import IconX from '@tabler/icons-react-native/IconX';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { chosenState } from '@/controls/chosen-state';
import { withAlpha, type Palette } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import { BarControl } from './bar-control';
import { Dressed } from './dressed';
import { EnvProvider, useEnv, type KitEnv } from './environment';
import { FLEX, flexOf } from './flex';
import { BODY_FONT } from './fonts';
import { Glyph } from './glyph';
import { glyphOf } from './glyphs';
import { LabelText } from './label-text';
import { MenuRow, useMenu } from './menu-sheet';
import type { Modifiers } from './modifiers';
import type { ParsedModifiers } from './parse-modifiers';
import { PlainContent, useSlot } from './place';
import { DISABLED_OPACITY, isHeld, PRESSED_OPACITY, ripple } from './press-look';
import { RowChrome, SectionCard } from './row';
import { useTextStyle } from './text-style';
import { useParsed } from './use-parsed';
import { washOf } from './wash';

const BUTTON_SIZES = {
  mini: { height: 26, padding: 10, font: 13 },
  small: { height: 30, padding: 12, font: 15 },
  regular: { height: 36, padding: 16, font: 16 },
  large: { height: 50, padding: 20, font: 17 },
  extraLarge: { height: 56, padding: 24, font: 17 },
};

const CLOSE = { sf: 'xmark', fallback: IconX } as const;

export interface ButtonProps {
  label?: string;
  /** The name of a symbol. */
  systemImage?: string;
  role?: 'destructive' | 'close' | 'cancel' | 'default';
  onPress?: () => void;
  /** Drawn in place of glyph and label. */
  children?: ReactNode;
  modifiers?: Modifiers;
}

interface FormProps extends ButtonProps {
  parsed: ParsedModifiers;
  disabled: boolean;
}

/** The one button. Where it stands decides whether it is a row, a line of a menu, a bar's button or one by itself. */
export function Button(props: ButtonProps) {
  const slot = useSlot();
  const around = useEnv();
  const parsed = useParsed(props.modifiers);
  const style = parsed.env?.buttonStyle ?? around.buttonStyle;
  const form = { ...props, parsed, disabled: parsed.env?.disabled ?? around.disabled };

  if (slot === 'menu') return <MenuButton {...form} />;
  if (slot === 'toolbar') return <ToolbarButton {...form} />;
  if (slot !== 'section' && slot !== 'form') return <StyledButton {...form} />;
  const row =
    style === undefined || style === 'automatic' ? (
      <RowButton {...form} />
    ) : (
      <RowChrome parsed={parsed}>
        <StyledButton {...form} />
      </RowChrome>
    );
  return slot === 'form' ? <SectionCard>{row}</SectionCard> : row;
}

function MenuButton({ label, systemImage, role, onPress, children, disabled }: FormProps) {
  const menu = useMenu();
  return (
    <MenuRow
      label={label}
      symbol={systemImage}
      destructive={role === 'destructive'}
      disabled={disabled}
      onPress={() => menu.choose(onPress)}
    >
      {children}
    </MenuRow>
  );
}

/** A destructive button warns; others are in the accent of their surroundings. */
function useButtonInk({ role, parsed }: FormProps) {
  const around = useEnv();
  const colors = useColors();
  return role === 'destructive' ? colors.danger : (parsed.env?.tint ?? around.tint ?? colors.foreground);
}

function ToolbarButton(form: FormProps) {
  const { label, systemImage, role, onPress, children, parsed, disabled } = form;
  const { font = BODY_FONT } = useEnv();
  const color = useButtonInk(form);
  const name = parsed.a11y.label ?? label ?? (role === 'close' ? 'Close' : undefined);
  const glyph = role === 'close' ? CLOSE : glyphOf(systemImage);
  return (
    <BarControl label={name} glyph={glyph} color={color} disabled={disabled} onPress={onPress}>
      <EnvProvider changes={{ ink: color }}>
        {children ? (
          <PlainContent>{children}</PlainContent>
        ) : (
          <LabelText label={label} env={{ font: { ...font, weight: '600' } }} />
        )}
      </EnvProvider>
    </BarControl>
  );
}

function RowButton(form: FormProps) {
  const { label, systemImage, onPress, children, parsed, disabled } = form;
  const ink = useButtonInk(form);
  const { a11y, env } = parsed;
  return (
    <RowChrome parsed={parsed} onPress={onPress ?? nothing} disabled={disabled} label={a11y.label ?? label} hint={a11y.hint}>
      <EnvProvider changes={{ ...env, ink }}>
        <Label label={label} systemImage={systemImage}>
          {children}
        </Label>
      </EnvProvider>
    </RowChrome>
  );
}

const nothing = () => {};

function StyledButton(form: FormProps) {
  const { label, systemImage, role, onPress, children, parsed, disabled } = form;
  const env = { ...useEnv(), ...parsed.env };
  const colors = useColors();
  const ink = useButtonInk(form);
  const filled = filledLook(env, ink, role === 'destructive', colors);
  const grow = flexOf(children, 'depth');
  const { a11y } = parsed;

  const labelEnv: Partial<KitEnv> = {};
  if (filled) labelEnv.font = filled.font;
  if (env.buttonStyle !== 'plain') labelEnv.ink = filled?.ink ?? ink;

  return (
    <Dressed parsed={parsed} grow={grow} named>
      {(style) => (
        <Pressable
          {...(filled && ripple(colors.hover))}
          role="button"
          aria-label={a11y.label ?? label}
          accessibilityHint={a11y.hint}
          aria-disabled={disabled}
          {...(a11y.selected && chosenState(true))}
          disabled={disabled}
          onPress={onPress}
          style={(state) => [
            styles.button,
            grow.width && styles.wide,
            filled?.box,
            state.pressed && !filled && { opacity: PRESSED_OPACITY },
            disabled && { opacity: DISABLED_OPACITY },
            style,
          ]}
        >
          {(state) => (
            <>
              {filled && isHeld(state) && <View style={[styles.held, { backgroundColor: colors.hover }]} />}
              <EnvProvider changes={labelEnv}>
                <Label label={label} systemImage={systemImage}>
                  {children}
                </Label>
              </EnvProvider>
            </>
          )}
        </Pressable>
      )}
    </Dressed>
  );
}

/** The box of a filled button, and what its label is drawn with. Other styles have none. */
function filledLook(env: KitEnv, ink: string, isDestructive: boolean, colors: Palette) {
  const { buttonStyle, buttonShape, controlSize, tint } = env;
  const isProminent = buttonStyle === 'borderedProminent' || buttonStyle === 'glassProminent';
  if (!isProminent && buttonStyle !== 'bordered' && buttonStyle !== 'glass') return undefined;

  const { height, padding, font } = Object.hasOwn(BUTTON_SIZES, controlSize)
    ? BUTTON_SIZES[controlSize as keyof typeof BUTTON_SIZES]
    : BUTTON_SIZES.regular;
  const isRound = buttonShape === 'circle';
  const wash = ink === colors.foreground ? washOf(ink) : withAlpha(ink.startsWith('#') ? ink : colors.foreground, 0.14);
  const fill = isProminent ? (isDestructive ? colors.danger : (tint ?? colors.primary)) : wash;
  const box: StyleProp<ViewStyle> = {
    minHeight: height,
    minWidth: isRound ? height : undefined,
    paddingHorizontal: isRound ? 0 : padding,
    borderRadius: buttonShape === 'roundedRectangle' ? 10 : height / 2,
    borderCurve: 'continuous',
    overflow: 'hidden',
    backgroundColor: fill,
  };
  return {
    box,
    ink: isProminent ? colors.primaryForeground : undefined,
    font: { ...BODY_FONT, size: font, lineHeight: Math.round(1.3 * font), weight: '600' as const },
  };
}

function Label({ label, systemImage, children }: Pick<ButtonProps, 'label' | 'systemImage' | 'children'>) {
  const { fontSize, color } = useTextStyle();
  if (children !== undefined && children !== null && children !== false) {
    return <PlainContent>{children}</PlainContent>;
  }
  return (
    <View style={styles.label}>
      {glyphOf(systemImage) && <Glyph name={systemImage} size={fontSize + 1} color={color} />}
      {label !== undefined && <LabelText label={label} lines={1} />}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  wide: { alignItems: 'stretch' },
  held: StyleSheet.absoluteFill,
  label: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%' },
});

FLEX.containers.set(Button, 'depth');
