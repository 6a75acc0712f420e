/*
 * Asks for the keys of an app and installs it with them, or adds one more account to it. EntryGate
 * supplies the entry and keeps the form mounted while the store reloads, so typed keys survive
 * that. KeysForm collects them in a ref, checks that none is empty and hands them to
 * useEntryInstall. It doesn't wait for that call: the page leaves when the entry itself shows the
 * new install or account.
 */
import { useEffect, useRef, useState, type Ref } from 'react';
import { Text, View } from 'react-native';

import { fail } from '@/foundation/haptics';
import { createThemedStyles } from '@/foundation/theme/theme';
import {
  disabled,
  onSubmit as submits,
  submitLabel,
} from '@/kit/modifiers';
import { routeOf, STORE_ROUTES } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { AS_TYPED } from '@/kit/rows/fields';
import { Unavailable } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { SecureField, type FieldHandle } from '@/kit/text-field';
import type { AppEntry, KeyField as Field } from '@/store/entries';
import { PLAN_REQUIRED } from '@/store/failure-words';
import { StoreLogo } from '@/store/logo-tile';
import { useEntryInstall } from '@/store/use-entry-install';

import { EntryGate } from './entry-gate';

const MAX_KEY_LENGTH = 4096;

interface ListingKeysPageProps {
  /**
   * Passed on to EntryGate, which shows a note of its own when no entry has this id.
   */
  entryId: string | null;
  /** For one more account of an app that is installed. */
  another?: boolean;
}

/** Takes the keys of an app, to install it. */
export const ListingKeysPage = ({ entryId, another = false }: ListingKeysPageProps) => (
  <EntryGate entryId={entryId}>
    {(entry) =>
      entry.kind === 'app' && entry.auth === 'key' ? (
        <KeysForm app={entry} another={another} />
      ) : (
        <SettingsPage title="">
          <Unavailable title="Nothing to enter" symbol="key" description="This one installs from its own page." />
        </SettingsPage>
      )
    }
  </EntryGate>
);

/**
 * Serves both purposes. `another` chooses which busy flag, which precondition and which sign of
 * success count.
 */
function KeysForm({ app, another }: { app: AppEntry; another: boolean }) {
  const { fields, installed, accountCount } = app;
  const install = useEntryInstall(app);
  const seePlans = useOpenPlans();
  const { onTop, leave } = useLeavePage(routeOf(another ? STORE_ROUTES.anotherKeys : STORE_ROUTES.keys, app.id));
  const [missing, setMissing] = useState<string | null>(null);
  /** What is typed stays in this page and its fields. */
  const values = useRef(new Map<string, string>());
  // In the order of the fields, so that an index into fields finds its input as well. React puts
  // null here when an input goes away.
  const handles = useRef<(FieldHandle | null)[]>([]);

  // How things stood at the first render. It is never set again, so later values can be compared
  // with it.
  const [before] = useState({ installed, accountCount });
  // For another account the count has to grow, say from 1 to 2, because the app is installed from
  // the start. For a first install the flag has to turn from false to true.
  const done = another ? accountCount > before.accountCount : installed && !before.installed;
  // If another page lies on top, nothing happens yet. onTop is a dependency, so the effect runs
  // again once this page is uncovered.
  useEffect(() => {
    if (done && onTop) leave();
  }, [done, onTop, leave]);

  const busy = another ? install.adding : install.busy;
  const needsPlan = install.standing === 'needs-plan';
  const submit = () => {
    // The keyboard's last key gets here too, whatever the button shows, so the conditions are
    // checked here and not just on the button.
    if (busy || (another ? !install.canAddAccount : install.standing !== 'open')) return;
    // Spaces around a pasted key are dropped. A field that was never touched has no value in the
    // map and counts as empty.
    const secrets = fields.map(({ key }) => ({ key, value: (values.current.get(key) ?? '').trim() }));
    // The first empty field, or -1 when all are filled. With two fields and the second blank it is
    // 1, and that field gets the message and the focus.
    const empty = secrets.findIndex(({ value }) => !value);
    if (empty >= 0) {
      fail();
      setMissing(`Enter ${fields[empty]?.label}.`);
      void handles.current[empty]?.focus();
      return;
    }
    if (another) install.addAccount(secrets);
    else install.install(secrets);
  };
  // Typing in any field clears both kinds of error, so that an old message doesn't stand beside
  // new text. The value goes into the ref, which renders nothing by itself.
  const change = (key: string, value: string) => {
    values.current.set(key, value);
    setMissing(null);
    install.clearError();
  };

  // The empty field comes first, as it is what the person can mend right here; then the plan, then
  // what the install reported.
  const error = missing ?? (needsPlan ? PLAN_REQUIRED : install.error);
  return (
    <SettingsPage title="">
      <Section>
        <KeysHeader app={app} another={another} />
      </Section>
      <Section footer={<SectionFooter error={error} />}>
        {fields.map((field, index) => (
          <KeyField
            key={field.key}
            field={field}
            last={index === fields.length - 1}
            locked={busy}
            onChange={change}
            onSubmit={() => (index === fields.length - 1 ? submit() : void handles.current[index + 1]?.focus())}
            onRef={(handle) => void (handles.current[index] = handle)}
          />
        ))}
      </Section>
      <Section>
        <PrimaryButton
          label={needsPlan ? 'See plans' : another ? 'Add account' : 'Install'}
          busy={busy}
          onPress={needsPlan ? seePlans : submit}
          modifiers={BARE_ROW}
        />
      </Section>
    </SettingsPage>
  );
}

function KeysHeader({ app, another }: { app: AppEntry; another: boolean }) {
  const styles = useStyles();
  const { name, instructions } = app;
  const several = app.fields.length > 1;
  const keys = several ? 'keys' : 'key';
  // Shown when the app brings no instructions. Those take its place even when another account is
  // added.
  const note = another
    ? `Enter the ${keys} for the other account. Both stay connected.`
    : `${name} needs ${several ? 'them' : 'it'} to work with Korvu.`;
  return (
    <View style={styles.header}>
      <StoreLogo entry={app} size={56} />
      <Text role="heading" style={styles.title}>
        {another ? `Add another ${name} account` : `Enter your ${name} ${keys}`}
      </Text>
      <Text style={styles.note}>{instructions ?? note}</Text>
    </View>
  );
}

interface KeyFieldProps {
  field: Field;
  last: boolean;
  locked: boolean;
  onChange: (key: string, value: string) => void;
  onSubmit: () => void;
  onRef: Ref<FieldHandle>;
}

/**
 * Any field but the last shows "next" on the keyboard and moves the focus on; the last shows "go"
 * and submits. The field reports its text under its key, which is how the form stores it.
 */
const KeyField = ({ field: { key, label }, last, locked, onChange, onSubmit, onRef }: KeyFieldProps) => (
  <SecureField
    ref={onRef}
    placeholder={label}
    maxLength={MAX_KEY_LENGTH}
    onTextChange={(value) => onChange(key, value)}
    modifiers={[
      ...AS_TYPED,
      submitLabel(last ? 'go' : 'next'),
      submits(onSubmit),
      disabled(locked),
    ]}
  />
);

const useStyles = createThemedStyles((colors) => ({
  header: { alignItems: 'center', gap: 8, paddingVertical: 8 },
  title: { marginTop: 4, fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center', color: colors.foreground },
  note: { fontSize: 15, lineHeight: 21, textAlign: 'center', color: colors.foregroundMuted },
}));
