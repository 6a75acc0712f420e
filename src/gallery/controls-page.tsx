/*
 * Draws the shared controls in their variants: round and worded buttons, pills, menus, surfaces,
 * avatars, notices, marks and form fields. ControlsPage draws the sections without state itself
 * and leaves the others to components that each hold their own, so typing in a field doesn't
 * redraw the buttons. Where a press has no effect worth showing, the control gets an empty
 * handler. Where a control has a look for on, busy or wrong, a local switch drives it.
 */
import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconBolt from '@tabler/icons-react-native/IconBolt';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconPlus from '@tabler/icons-react-native/IconPlus';
import IconX from '@tabler/icons-react-native/IconX';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSharedValue, withSpring } from 'react-native-reanimated';

import { AppIconTile } from '@/controls/app-icon-tile';
import { Avatar } from '@/controls/avatar';
import { CapsuleButton } from '@/controls/form/capsule-button';
import { GrowingField } from '@/controls/form/growing-field';
import { TextAction } from '@/controls/form/text-action';
import { TextField } from '@/controls/form/text-field';
import { GlassButton } from '@/controls/glass-button';
import { GlassCircleButton } from '@/controls/glass-circle-button';
import { GlassIconButton } from '@/controls/glass-icon-button';
import { GlassPane } from '@/controls/glass-pane';
import { GlassPill } from '@/controls/glass-pill';
import { GlassSurface } from '@/controls/glass-surface';
import { GlassWord } from '@/controls/glass-word';
import { IconButton } from '@/controls/icon-button';
import { MenuPill } from '@/controls/menu/menu-pill';
import { Notice } from '@/controls/notice';
import { PillButton } from '@/controls/pill-button';
import { PressableScale } from '@/controls/pressable-scale';
import { Surface } from '@/controls/surface';
import { TwirlMark } from '@/controls/twirl-mark';
import { Icon, type IconPair } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * The satisfies clause checks each entry against IconPair but keeps the exact keys, so a misspelt
 * ICONS.name fails to compile. With a plain Record<string, IconPair> annotation any name would be
 * accepted. Entries are passed whole as icon, or spread where a control takes sf and fallback as
 * props of its own.
 */
const ICONS = {
  add: { sf: 'plus', fallback: IconPlus },
  bolt: { sf: 'bolt.fill', fallback: IconBolt },
  check: { sf: 'checkmark', fallback: IconCheck },
  close: { sf: 'xmark', fallback: IconX },
  copy: { sf: 'doc.on.doc', fallback: IconCopy },
  down: { sf: 'chevron.down', fallback: IconChevronDown },
  up: { sf: 'arrow.up', fallback: IconArrowUp },
} as const satisfies Record<string, IconPair>;

/**
 * One shared function, so these handlers stay the same from one drawing to the next.
 */
const nothing = () => {};

/** Buttons, pills, surfaces and fields. */
export default function ControlsPage() {
  // Needed only for TwirlMark, which is given its colour as a value; the other controls here are
  // given none.
  const colors = useColors();
  return (
    <Stage>
      <Buttons />
      <Surfaces />
      <Section title="People and notices">
        <Avatar actor={{ login: 'ada' }} />
        <Avatar actor={{ login: 'Émile' }} size={24} />
        <Avatar size={56} />
        <Notice />
        <Notice text="Couldn’t load this." retry={nothing} />
        <Notice text="Nothing here yet." />
      </Section>
      <Section title="Marks">
        <TwirlMark color={colors.foreground} />
        <AppIconTile />
        <AppIconTile size={44} />
      </Section>
      <Fields />
    </Stage>
  );
}

/**
 * Returns a fragment rather than one section, so its sections become children of the Stage in the
 * same way as those written out in ControlsPage.
 */
function Buttons() {
  // Reaches the two GlassButtons, the glass pills and the menu pills. The controls stay mounted
  // and only their shown prop changes, so they can play their own coming and going. The switch
  // itself stands outside the sections and doesn't take the prop, so it is there to bring them
  // back.
  const [isShown, setIsShown] = useState(true);
  // Swaps the copy icon for the check. No timer sets it back: a second press does.
  const [isCopied, setIsCopied] = useState(false);
  // Drives both the selected prop of the circle and the ink of the bolt inside it. The icon is a
  // child that the page draws, so the page has to pick its ink.
  const [isLit, setIsLit] = useState(false);
  // Spread first into each pill, with the differing props after it. The pills that follow the
  // first in their row also carry a rising order, 1 to 5, and the menu pills 1 to 3; the first of
  // each row leaves it out.
  const shown = { shown: isShown, onPress: nothing };
  return (
    <>
      <Choice label={isShown ? 'Hide buttons and pills' : 'Show buttons and pills'} onPress={() => setIsShown(!isShown)} />
      <Section title="Round buttons">
        <GlassButton {...shown} icon={ICONS.close} label="Close" />
        <GlassButton {...shown} icon={ICONS.add} label="Add" weight="regular" />
        <GlassIconButton {...ICONS.up} label="Up" onPress={nothing} />
        <GlassIconButton {...ICONS.up} label="Up" onPress={nothing} size={56} />
        <GlassCircleButton label="Light" selected={isLit} onPress={() => setIsLit(!isLit)}>
          <Icon {...ICONS.bolt} size={18} ink={isLit ? 'foreground' : 'foregroundMuted'} />
        </GlassCircleButton>
      </Section>
      <Section title="Small words to press">
        <PillButton label="Allow" primary onPress={nothing} />
        <PillButton label="Open" trailing={ICONS.up} onPress={nothing} />
        <PillButton label="On glass" glass onPress={nothing} />
        <PillButton label="Busy" busy onPress={nothing} />
        <PillButton label="Disabled" disabled onPress={nothing} />
        <GlassWord label="Deny" onPress={nothing} />
        <GlassWord label="Approve" lit onPress={nothing} leading={<Icon {...ICONS.up} size={14} ink="primaryForeground" />} />
        <GlassWord label="Approved" lit disabled onPress={nothing} />
      </Section>
      <Section title="Pills">
        <GlassPill {...shown} icon={ICONS.down} label="Words" />
        <GlassPill {...shown} icon={ICONS.down} label="Opens a picker" opensPicker order={1} />
        <GlassPill {...shown} icon={ICONS.up} accessibilityLabel="Round" order={2} />
        <GlassPill {...shown} icon={ICONS.down} label="Blocked" blocked order={3} />
        <GlassPill {...shown} icon={ICONS.down} label="Too long to be shown whole" maxLabelWidth={90} order={4} />
        <GlassPill
          {...shown}
          icon={ICONS.down}
          label="With a lead"
          opensPicker
          leading={<Icon {...ICONS.bolt} size={14} ink="foregroundSoft" />}
          order={5}
        />
      </Section>
      <Section title="Menu pills">
        <MenuPill items={MENU} label="Sort" icon={ICONS.bolt} shown={isShown} />
        <MenuPill items={MENU} label="Large" large title="Large" shown={isShown} order={1} />
        <MenuPill items={MENU} icon={ICONS.add} accessibilityLabel="Add" shown={isShown} order={2} />
        <MenuPill items={MENU} icon={ICONS.add} accessibilityLabel="Add" large shown={isShown} order={3} />
      </Section>
      <Section title="Icon buttons">
        <IconButton icon={isCopied ? ICONS.check : ICONS.copy} label="Copy" onPress={() => setIsCopied(!isCopied)} />
        <IconButton icon={ICONS.close} label="Remove" ink="danger" size={22} onPress={nothing} />
        <IconButton icon={ICONS.copy} label="Copy" onPress={nothing} disabled />
      </Section>
    </>
  );
}

/**
 * Shared by the four menu pills. The tick on the first item is fixed, as the items carry no
 * handlers and no state stands behind them. It is declared after Buttons but read only when
 * Buttons draws, by which time it exists.
 */
const MENU = [
  { key: 'new', label: 'Newest first', checked: true },
  { key: 'old', label: 'Oldest first' },
  { key: 'name', label: 'By name' },
];

/**
 * Shows the solid surfaces first, one inset in another, then the glass ones. One glass surface has
 * a single corner changed to 4 while the others keep the panel radius, and the next goes without
 * its rim.
 */
function Surfaces() {
  const colors = useColors();
  // The colour depends on the theme and is known only while drawing, so this can't move to the
  // StyleSheet at the end, which is made once when the module loads.
  const words = [typography.footnote, { color: colors.foreground }];
  return (
    <Section title="Surfaces">
      <Surface style={styles.sample}>
        <Text style={words}>Card</Text>
        <Surface inset style={styles.sample}>
          <Text style={words}>Inset</Text>
        </Surface>
      </Surface>
      <GlassSurface radius={radius.panel} corners={{ topLeft: 4 }} style={styles.sample}>
        <Text style={words}>Glass</Text>
      </GlassSurface>
      <GlassSurface radius={radius.panel} rim={false} style={styles.sample}>
        <Text style={words}>Without a rim</Text>
      </GlassSurface>
      <MovingPane />
      <PressableScale accessibilityLabel="Press me">
        <Surface style={styles.sample}>
          <Text style={words}>Press and hold me</Text>
        </Surface>
      </PressableScale>
    </Section>
  );
}

/** A pane whose corners follow a spring. */
function MovingPane() {
  // Holds only which end the corners are heading for. The radius on its way there lives in the
  // shared value.
  const [isRound, setIsRound] = useState(false);
  // Starts at 8, the same as the target for isRound = false, so the first run of the effect
  // springs from 8 to 8 and nothing moves. The two must be changed together, or the pane would
  // move by itself when the page opens.
  const corner = useSharedValue(8);
  // Runs after a press has changed isRound, and springs the radius to 30 or back to 8. The shared
  // value changes without drawing the component again, so GlassPane has to be given corner itself
  // and not a number read from it. A press in the middle of the movement turns it round from where
  // it is. Naming corner in the list costs nothing, as it is the same object at each drawing.
  useEffect(() => corner.set(withSpring(isRound ? 30 : 8, spring.morph)), [corner, isRound]);
  return (
    <PressableScale accessibilityLabel="Change the corners" onPress={() => setIsRound(!isRound)} style={styles.pane}>
      <GlassPane radius={corner} style={StyleSheet.absoluteFill} />
    </PressableScale>
  );
}

/**
 * The password and the growing field are controlled, so each needs both its value and its setter
 * here. The name and email fields are given neither, and the page doesn't know what is typed in
 * them.
 */
function Fields() {
  // Starts filled, so the secure field shows its hidden text at once, without typing.
  const [password, setPassword] = useState('korvu-demo-1');
  // Starts empty, so the placeholder shows first. The field is allowed five lines, and its font
  // size and line height are both taken from the body style, so they have to stay a pair.
  const [note, setNote] = useState('');
  // Turned into a message or undefined for the email field; no check of the typed text takes
  // place.
  const [hasError, setHasError] = useState(false);
  // Puts both the first button and the secondary one into loading, so the two variants can be
  // compared. "Not yet" is disabled whatever this says.
  const [isBusy, setIsBusy] = useState(false);
  return (
    <Section title="Forms" stacked>
      <TextField placeholder="Name" hint="As it should be shown." />
      <TextField placeholder="Password" secure value={password} onChangeText={setPassword} />
      <TextField placeholder="Email" error={hasError ? 'That email doesn’t look right.' : undefined} />
      <Surface>
        <GrowingField
          value={note}
          onChangeText={setNote}
          placeholder="Grows with its text"
          accessibilityLabel="Note"
          fontSize={typography.body.fontSize}
          lineHeight={typography.body.lineHeight}
          padX={20}
          padY={14}
          maxLines={5}
        />
      </Surface>
      <View style={styles.actions}>
        <Choice label="Error" chosen={hasError} onPress={() => setHasError(!hasError)} />
        <Choice label="Busy" chosen={isBusy} onPress={() => setIsBusy(!isBusy)} />
      </View>
      <CapsuleButton label="Continue" onPress={nothing} loading={isBusy} />
      <CapsuleButton label="Another way" variant="secondary" onPress={nothing} loading={isBusy} />
      <CapsuleButton label="Not yet" onPress={nothing} disabled />
      <View style={styles.actions}>
        <TextAction label="Forgot password?" onPress={nothing} />
        <TextAction label="Muted" tone="muted" onPress={nothing} />
        <TextAction label="Disabled" disabled onPress={nothing} />
      </View>
    </Section>
  );
}

/**
 * The pane needs a fixed size, because the GlassPane in it is stretched over its parent and gives
 * it none.
 */
const styles = StyleSheet.create({
  sample: { padding: spacing.md, gap: spacing.sm },
  pane: { width: 60, height: 60 },
  actions: { flexDirection: 'row', justifyContent: 'center', gap: spacing.lg },
});
