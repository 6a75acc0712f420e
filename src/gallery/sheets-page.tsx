/*
 * Gathers menus, page sheets, held alerts and update panels on one gallery page, where they are
 * opened and moved along by hand. The menu items are fixed samples, built once when the module
 * loads, and each section keeps its own state, so that a press in one leaves the others alone. A
 * press on a `Choice` sets that state, the sheet appears from it, and the sheet's `onClose` sets
 * it back. Two parts run on timers: the items of the versions menu come 600 ms after it is first
 * opened, and alerts are held for two seconds.
 */
import IconArchive from '@tabler/icons-react-native/IconArchive';
import IconFolder from '@tabler/icons-react-native/IconFolder';
import IconHistory from '@tabler/icons-react-native/IconHistory';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconShare from '@tabler/icons-react-native/IconShare';
import IconTrash from '@tabler/icons-react-native/IconTrash';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { TextField } from '@/controls/form/text-field';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { IconSheet } from '@/controls/sheet/icon-sheet';
import { NativeSheet } from '@/controls/sheet/native-sheet';
import { UpdateActions } from '@/controls/sheet/update-actions';
import { UpdateProgress } from '@/controls/sheet/update-progress';
import { alertAfterLayer, holdLayerAlerts } from '@/foundation/layer-alerts';
import { useColors } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { PageSheet } from '@/platform/page-sheet';

import { Choice } from './choice';
import { Section, Stage } from './stage';

const nothing = () => {};

/**
 * The order matters beyond looks: the menu without a title takes the first three items, so these
 * should stay a plain row, one with children and one with a detail. The rest cover a picture in
 * place of an icon, a disabled row, and a destructive one under a divider.
 */
const THREAD: readonly MenuItem[] = [
  { key: 'rename', label: 'Rename', icon: IconPencil },
  {
    key: 'move',
    label: 'Move to project',
    icon: IconFolder,
    children: [
      { key: 'none', label: 'No project', checked: true },
      { key: 'hikes', label: 'Hikes', detail: '12 threads', divided: true },
      { key: 'work', label: 'Work', detail: '3 threads' },
    ],
  },
  { key: 'share', label: 'Share', detail: 'Anyone with the link can read it', icon: IconShare },
  { key: 'owner', label: 'Ada', picture: { element: <Avatar actor={{ login: 'ada' }} size={20} /> } },
  { key: 'archive', label: 'Archive', icon: IconArchive, disabled: true, destructive: true },
  { key: 'delete', label: 'Delete', icon: IconTrash, destructive: true, divided: true },
];

/**
 * Counts down while the index counts up. Index 0 gives "Version 24", "Today" and the only check
 * mark, index 1 gives "Version 23" and "2 days ago", and index 23 ends with "Version 1" and "24
 * days ago".
 */
const VERSIONS: readonly MenuItem[] = Array.from({ length: 24 }, (_, index) => ({
  key: String(index),
  label: `Version ${24 - index}`,
  detail: index ? `${index + 1} days ago` : 'Today',
  checked: index === 0,
}));

/** Menus, page sheets, and the pieces of sheets that are as high as their content. */
export default function SheetsPage() {
  return (
    <Stage>
      <Menus />
      <PageSheets />
      <Alerts />
      <Updates />
    </Stage>
  );
}

function Menus() {
  // One value for three menus, so that two can't be open together. A closed menu is unmounted, and
  // starts afresh when it is opened again.
  const [open, setOpen] = useState<'thread' | 'plain' | 'long' | null>(null);
  const close = () => setOpen(null);
  return (
    <Section title="Menus">
      <Choice label="Thread menu" onPress={() => setOpen('thread')} />
      <Choice label="Without a title" onPress={() => setOpen('plain')} />
      <Choice label="Long list" onPress={() => setOpen('long')} />
      {open === 'thread' && <MenuSheet title="A week in the mountains" items={THREAD} onClose={close} />}
      {open === 'plain' && <MenuSheet title="" items={THREAD.slice(0, 3)} onClose={close} />}
      {open === 'long' && <MenuSheet title="Versions" items={VERSIONS} onClose={close} />}
    </Section>
  );
}

function PageSheets() {
  const colors = useColors();
  const [isOpen, setIsOpen] = useState(false);
  // Held here and not inside the sheet, so that items which have come are still there when the
  // page is closed and opened again.
  const versions = useLateItems();
  const close = () => setIsOpen(false);
  return (
    <Section title="Page sheets">
      <Choice label="Open a page" onPress={() => setIsOpen(true)} />
      <PageSheet visible={isOpen} onClose={close}>
        <NativeSheet
          title="A week in the mountains"
          detail="Document · 4 pages"
          actions={[{ key: 'share', label: 'Share', sf: 'square.and.arrow.up', fallback: IconShare, onPress: nothing }]}
          menu={{ sf: 'clock.arrow.circlepath', fallback: IconHistory, label: 'Versions', ...versions }}
          onClose={close}
        >
          <ScrollView contentContainerStyle={styles.page}>
            <TextField placeholder="Find" fill={colors.sheetCard} />
            {Array.from({ length: 12 }, (_, index) => (
              <Text key={index} style={[typography.body, { color: colors.foreground }]}>
                Leave at 7:40 from platform 3, change in the valley, and walk the last hour. Leave more wood than you found.
              </Text>
            ))}
          </ScrollView>
        </NativeSheet>
      </PageSheet>
    </Section>
  );
}

/** Menu items that are fetched when the menu is asked for. */
function useLateItems() {
  // Goes from false to true and never back. A second opening sets the same value, so the effect
  // doesn't run again and the items are fetched once.
  const [isAsked, setIsAsked] = useState(false);
  // Null means that the items have not come yet, which an empty list could not tell apart from a
  // menu with nothing in it.
  const [items, setItems] = useState<readonly MenuItem[] | null>(null);
  useEffect(() => {
    if (!isAsked) return;
    const timer = setTimeout(() => setItems(VERSIONS), 600);
    // Leaving the page before the 600 ms are over stops the timer, so no state is set after that.
    return () => clearTimeout(timer);
  }, [isAsked]);
  // The names are those of the menu's props, since `PageSheets` spreads this object into `menu`.
  return { items, onOpen: () => setIsAsked(true) };
}

/** Two alerts that are raised while a layer is shown, which lasts for two seconds. */
function Alerts() {
  const [isHeld, setIsHeld] = useState(false);
  useEffect(() => {
    if (!isHeld) return;
    // The hold comes before the two alerts, so that both are raised while it is in force.
    const release = holdLayerAlerts();
    alertAfterLayer('Couldn’t save that', 'It’s set on this phone for now.');
    alertAfterLayer('Couldn’t rename the thread', 'Check your connection and try again.');
    // Ends the hold by way of state: setting `isHeld` to false makes React run the cleanup below,
    // which releases it. Leaving the page early takes the same path, so a hold can't outlast this
    // section.
    const timer = setTimeout(() => setIsHeld(false), 2000);
    return () => {
      clearTimeout(timer);
      release();
    };
  }, [isHeld]);
  return (
    <Section title="Alerts after a layer">
      <Choice label="Two at once" chosen={isHeld} onPress={() => setIsHeld(true)} />
    </Section>
  );
}

function Updates() {
  const colors = useColors();
  const [isBusy, setIsBusy] = useState(false);
  // "Further" adds 0.27 until the value is above 0.9, and then goes back to 0: 0.2, 0.47, 0.74,
  // 1.01, 0. The label caps the value at 1, so 1.01 reads as 100%, while `UpdateProgress` is
  // handed the uncapped number.
  const [progress, setProgress] = useState(0.2);
  // What the three `UpdateActions` have in common. It is spread first, so a prop written after it
  // would win.
  const look = { fill: colors.primary, ink: colors.primaryForeground, onDecline: nothing };
  return (
    <Section title="The foot of a sheet" stacked>
      <UpdateActions {...look} action="Update now" busy={isBusy} onAction={() => setIsBusy(true)} decline="Not now" />
      <UpdateActions {...look} action="Unavailable" busy={false} disabled onAction={nothing} decline={null} />
      <View style={styles.row}>
        <Choice label="Busy" chosen={isBusy} onPress={() => setIsBusy(!isBusy)} />
        <Choice label="Further" onPress={() => setProgress(progress > 0.9 ? 0 : progress + 0.27)} />
      </View>
      <IconSheet
        title="A new version is ready"
        actions={<UpdateActions {...look} action="Update" busy={false} onAction={nothing} decline="Later" />}
      />
      <UpdateProgress progress={progress} fill={colors.foreground} label={`Downloading ${Math.round(100 * Math.min(1, progress))}%`} />
    </Section>
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.lg, gap: spacing.lg },
  row: { flexDirection: 'row', gap: spacing.sm },
});
