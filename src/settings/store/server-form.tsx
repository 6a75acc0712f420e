/*
 * Draws the form that adds a server or changes an existing one, from its name and URL down to
 * saving and removing. The field state, the checks and the saving come from useServerForm; this
 * component spreads them over the rows and hands the same state to ServerConnection. A null server
 * means a new one, which decides the title, whether authentication can still be chosen and whether
 * there is anything to remove. During a save the inputs are locked, so they can't change under it.
 */
import { labelsHidden, pickerStyle, tag } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Picker } from '@/kit/picker';
import { ActionRow } from '@/kit/rows/action-row';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { LineField } from '@/kit/rows/fields';
import { StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';
import { useAskRemove } from '@/store/ask-remove';
import { useInstalledActions } from '@/store/installed-actions';

import { HeaderSection } from './header-section';
import { MAX_HEADERS, MAX_SERVER_NAME, MAX_SERVER_URL } from './limits';
import { ServerConnection } from './server-connection';
import type { OwnServer } from './use-own-items';
import { useServerForm } from './use-server-form';

const AUTH_LABELS = { headers: 'Headers', oauth: 'OAuth' } as const;
/**
 * Shown only while adding a server; for an existing one the footer says that the choice is fixed.
 */
const AUTH_NOTES = {
  headers: 'For a server that takes a key, or nothing at all.',
  oauth: 'For a server you sign in to on its own site. That opens right after you add it.',
} as const;
/**
 * Stands under the Add header row until the headers are full. The footer then names the limit
 * instead, and the row is turned off.
 */
const HEADER_NOTE =
  'Optional. If the server asks for a key, add it as a header named Authorization, with the value Bearer followed by the key.';

/**
 * The list of servers may be empty just because it is still loading: the page for a new server
 * passes an empty one until then.
 */
interface ServerFormProps {
  /** Null for a new one. */
  server: OwnServer | null;
  /** Those whose names are taken. */
  servers: readonly OwnServer[];
  route: string;
}

/** Adds a server of the person's own, or changes one. */
export function ServerForm({ server, servers, route }: ServerFormProps) {
  // The two refs are split off because they belong to the name and URL fields. The rest stays
  // together, as ServerConnection takes it whole.
  const { nameRef, urlRef, ...form } = useServerForm(server, servers, route);
  const askRemove = useAskRemove(useInstalledActions());
  const { authMode, signsIn, headers, headersFull, busy } = form;
  // Only a save locks the fields; during a test or a disconnect they stay open. Removing is
  // stricter and waits until no work at all is under way.
  const locked = busy === 'save';
  // The warning needs all three: an OAuth server, a sign-in that would be lost and a URL that has
  // moved. In every other case, a new server included, the general note stands here.
  const urlNote =
    signsIn && server?.oauthConnected && form.urlMoved
      ? 'Saving a new URL signs you out of this server.'
      : "Remote (HTTP) MCP servers only. Local stdio servers aren't supported.";
  // Each problem shows in the footer of the section it belongs to, and a URL error replaces the
  // note there instead of joining it. A lone header is titled "Header", while two or more are
  // numbered from 1. Removing the first of three thus turns "Header 2" into "Header 1", but the
  // sections keep their keys, which don't depend on the position.
  return (
    <SettingsPage title={server ? 'MCP server' : 'New MCP server'}>
      <Section header={<SectionHeader>Name</SectionHeader>} footer={<SectionFooter error={form.nameError} />}>
        <LineField
          ref={nameRef}
          text={form.name}
          kind="name"
          label="Name"
          placeholder="Internal docs"
          maxLength={MAX_SERVER_NAME}
          returnKey="next"
          onSubmit={form.focusUrl}
          locked={locked}
        />
      </Section>
      <Section
        header={<SectionHeader>Server URL</SectionHeader>}
        footer={<SectionFooter error={form.urlError}>{form.urlError ? null : urlNote}</SectionFooter>}
      >
        <LineField
          ref={urlRef}
          text={form.url}
          kind="url"
          label="Server URL"
          placeholder="https://mcp.example.com/sse"
          maxLength={MAX_SERVER_URL}
          onChange={form.urlChanged}
          onLeave={form.urlLeft}
          locked={locked}
        />
      </Section>
      <Section
        header={<SectionHeader>Authentication</SectionHeader>}
        footer={<SectionFooter>{server ? 'This is chosen when a server is added.' : AUTH_NOTES[authMode]}</SectionFooter>}
      >
        {server ? (
          <StaticRow>{AUTH_LABELS[authMode]}</StaticRow>
        ) : (
          <Picker
            label="Authentication"
            selection={authMode}
            onSelectionChange={(mode) => {
              // The picker itself is not locked, so a choice made during a save is dropped here,
              // and the selection stays at authMode.
              if (!locked) form.chooseAuthMode(mode);
            }}
            modifiers={[pickerStyle('segmented'), labelsHidden()]}
          >
            <Text modifiers={[tag('headers')]}>{AUTH_LABELS.headers}</Text>
            <Text modifiers={[tag('oauth')]}>{AUTH_LABELS.oauth}</Text>
          </Picker>
        )}
      </Section>
      {!signsIn &&
        headers.map((draft, index) => (
          <HeaderSection
            // Another device may have put another header in its place.
            key={`${draft.id} ${draft.savedAs}`}
            draft={draft}
            title={headers.length === 1 ? 'Header' : `Header ${index + 1}`}
            error={form.headerError(draft.id)}
            locked={locked}
            onEdit={form.editHeader}
            onRemove={form.removeHeader}
          />
        ))}
      {!signsIn && (
        <Section
          footer={<SectionFooter>{headersFull ? `A server can have up to ${MAX_HEADERS} headers.` : HEADER_NOTE}</SectionFooter>}
        >
          <ActionRow title="Add header" off={locked || headersFull} onPress={form.addHeader} />
        </Section>
      )}
      <ServerConnection server={server} form={form} />
      <Section>
        <PrimaryButton label={server ? 'Save' : 'Add server'} busy={locked} onPress={form.save} modifiers={BARE_ROW} />
      </Section>
      {server && (
        <Section>
          <ActionRow
            destructive
            title="Remove server"
            off={busy !== null}
            onPress={() => askRemove({ kind: 'server', id: server.id, name: server.name }, form.leave)}
          />
        </Section>
      )}
    </SettingsPage>
  );
}
