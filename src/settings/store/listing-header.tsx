/*
 * Draws the top of a listing, with logo, name, maker, action and a note, and picks the action that
 * suits how the entry stands. ListingHeader takes the action as a ready node and knows nothing of
 * installing; ListingAction builds that node from the install state. Apps that take a key don't
 * install straight from here: their buttons ask for the keys first.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { StoreEntry } from '@/store/entries';
import { KIND_LABELS } from '@/store/kinds';
import { StoreLogo } from '@/store/logo-tile';
import type { EntryInstall } from '@/store/use-entry-install';
import { VerifiedSeal } from '@/store/verified-seal';

import { ListingButton } from './listing-button';

interface Note {
  text: string;
  /**
   * A bad note is drawn in the danger colour and announced as urgent; the others are only shown.
   */
  bad: boolean;
}

interface ListingHeaderProps {
  entry: StoreEntry;
  action: ReactNode;
  note?: Note;
}

export function ListingHeader({ entry, action, note }: ListingHeaderProps) {
  const styles = useStyles();
  const { name, author, verified, kind } = entry;
  // Called on every render, as a hook must be, with undefined when there is nothing bad to
  // announce.
  useAnnounced(note?.bad ? note.text : undefined, 'urgent');
  return (
    <View style={styles.header}>
      <View style={styles.top}>
        <StoreLogo entry={entry} size={96} />
        <View style={styles.words}>
          <Text role="heading" numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          <View style={styles.makerLine}>
            <Text numberOfLines={1} style={styles.maker}>
              {author ? `${KIND_LABELS[kind]} by ${author}` : KIND_LABELS[kind]}
            </Text>
            {verified && <VerifiedSeal />}
          </View>
          <View style={styles.action}>{action}</View>
        </View>
      </View>
      {note && <Text style={[styles.note, note.bad && styles.bad]}>{note.text}</Text>}
    </View>
  );
}

interface ListingActionProps {
  entry: StoreEntry;
  install: EntryInstall;
  /**
   * True asks for the keys of a further account, false for those of a first install.
   */
  onAskKeys: (another: boolean) => void;
  onSeePlans: () => void;
}

export function ListingAction({ entry, install, onAskKeys, onSeePlans }: ListingActionProps) {
  const styles = useStyles();
  // The kind is checked first because it narrows the entry to an app, where auth can be read.
  const takesKeys = entry.kind === 'app' && entry.auth === 'key';
  const { standing, busy, accounts, canAddAccount, adding } = install;
  // With 3 accounts the line reads "3 accounts", with one it reads "Installed". The button beside
  // it follows adding, not busy, as adding an account is work of its own.
  if (standing === 'installed') {
    return (
      <>
        <View style={styles.installed}>
          <Icon sf="checkmark" fallback={IconCheck} size={15} ink="foregroundMuted" />
          <Text style={styles.maker}>{accounts > 1 ? `${accounts} accounts` : 'Installed'}</Text>
        </View>
        {canAddAccount && (
          <ListingButton
            label="Add account"
            width={96}
            busy={adding}
            onPress={() => (takesKeys ? onAskKeys(true) : install.addAccount())}
          />
        )}
      </>
    );
  }
  if (standing === 'needs-plan') {
    return <ListingButton prominent label="See plans" width={66} busy={busy} onPress={onSeePlans} />;
  }
  // What gets here is neither installed nor in need of a plan. An unfinished app says "Connect"
  // instead of "Install", but the press does the same for both.
  return (
    <ListingButton
      prominent
      label={entry.kind === 'app' && entry.unfinished ? 'Connect' : 'Install'}
      width={66}
      busy={busy}
      onPress={() => (takesKeys ? onAskKeys(false) : install.install())}
    />
  );
}

const useStyles = createThemedStyles((colors) => ({
  // The section cuts its corners off.
  header: { gap: 14, paddingTop: 4, paddingHorizontal: 6, paddingBottom: 12 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  name: { fontSize: 24, lineHeight: 29, fontWeight: '700', color: colors.foreground },
  makerLine: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  maker: { flexShrink: 1, fontSize: 15, lineHeight: 20, color: colors.foregroundMuted },
  action: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, marginTop: 7 },
  installed: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  note: { fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
  bad: { color: colors.danger },
}));
