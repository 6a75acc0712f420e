import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useToday } from '@/foundation/use-today';
import type { ThreadSummary } from '@/thread-data/thread-summaries';
import { ThreadSkeleton } from '@/threads/list/thread-skeleton';
import { useMenuDeps } from '@/threads/menu-deps';
import { PageMessage } from '@/threads/page-message';
import { EmptyFolderRow, FolderListRow } from '@/threads/row/folder-row';
import { ThreadListRow } from '@/threads/row/thread-list-row';
import { ThreadFoldersContext, ThreadListContext } from '@/threads/thread-list-context';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * Read once, so that all samples count from the same moment. A page left open past midnight keeps
 * its old dates, while `today` comes from a hook.
 */
const NOW = Date.now();
const DAY = 24 * 3600_000;
/**
 * Used as a thread's title and as a folder's name, to show how each kind of row cuts it off.
 */
const LONG = 'A title that is much too long for one line, and with some more words for two of them as well';

/**
 * The title is also the id, and the lists use the id as React key, so titles within one list must
 * differ. `fields` is spread last and can replace anything, the id included.
 */
const thread = (title: string, fields: Partial<ThreadSummary> = {}): ThreadSummary => ({
  id: title,
  title,
  createdAt: NOW,
  updatedAt: NOW,
  locked: false,
  ...fields,
});

/**
 * The same list goes to the menus, the context and the folder rows, so all three agree on ids and
 * names.
 */
const FOLDERS = [
  { id: 'garden', name: 'Kitchen garden', order: 0 },
  { id: 'long', name: LONG, order: 1 },
];

/**
 * From a bare row to one with every mark at once. "Plain" as the origin of a branch is the id of
 * the first sample, since ids are titles.
 */
const THREADS = [
  thread('Plain'),
  thread('Locked', { locked: true, updatedAt: NOW - DAY }),
  thread('Branched from another', { branchedFromThreadId: 'Plain', updatedAt: NOW - 5 * DAY }),
  thread('A code session waits', { code: { count: 1, state: 'asks' } }),
  thread('Three of them wait', { code: { count: 3, state: 'asks' } }),
  thread(LONG, { unseen: true, branchedFromThreadId: 'Plain', code: { count: 12, state: 'asks' } }),
];

/** What a reply does to a row, one after the other. */
const STEPS = ['at rest', 'replying', 'new reply'] as const;

export default function ThreadListGalleryPage() {
  const today = useToday();
  const { deps, element } = useMenuDeps(FOLDERS, () => {});
  // An index into `STEPS` that goes round: 0 at rest, 1 running, 2 unseen. The row is never both
  // running and unseen here, because each flag is compared with its own number.
  const [step, setStep] = useState(0);
  const [isOpen, setIsOpen] = useState(true);
  // Starts as true, so the row first shows a title in the making; the button turns it to "ready"
  // and back. The thread's id stays the same throughout.
  const [isNaming, setIsNaming] = useState(true);
  // The props that a row needs in any case, all off. Rows spread it first and then set what they
  // show, as `running` or `indented` after it wins.
  const plain = { today, active: false, running: false, indented: false };

  return (
    <ThreadListContext value={{ ...deps, open: () => {}, prewarm: () => {} }}>
      <ThreadFoldersContext value={FOLDERS}>
        <Stage>
          <Section title="In the drawer" stacked>
            <View>
              {THREADS.map((each) => (
                <ThreadListRow key={each.id} {...plain} sidebar thread={each} />
              ))}
              <ThreadListRow {...plain} sidebar active thread={thread('Open beside the list')} />
            </View>
          </Section>
          <Section title="A reply, and a new title" stacked>
            <Choice label={`Now ${STEPS[step]}`} onPress={() => setStep((step + 1) % STEPS.length)} />
            <ThreadListRow
              {...plain}
              sidebar
              running={step === 1}
              thread={thread('A reply comes', { unseen: step === 2 })}
            />
            <Choice label="Write a title" chosen={isNaming} onPress={() => setIsNaming(!isNaming)} />
            <ThreadListRow
              {...plain}
              sidebar
              thread={thread('A title is being written', { titleStatus: isNaming ? 'generating' : 'ready' })}
            />
          </Section>
          <Section title="Projects" stacked>
            <View>
              <Choice label="Open" chosen={isOpen} onPress={() => setIsOpen(!isOpen)} />
              {FOLDERS.map((folder) => (
                <FolderListRow key={folder.id} folder={folder} count={1} open={isOpen} />
              ))}
              <ThreadListRow {...plain} sidebar indented thread={thread('In a project')} />
              <EmptyFolderRow />
            </View>
          </Section>
          <Section title="On a project’s page" stacked>
            <View>
              {THREADS.map((each) => (
                <ThreadListRow key={each.id} {...plain} menuButton thread={each} />
              ))}
            </View>
          </Section>
          <Section title="In place of threads" stacked>
            <View style={styles.loading}>
              <ThreadSkeleton />
            </View>
            <PageMessage
              fill={false}
              title="Couldn't load your threads"
              detail="A reason"
              action={{ label: 'Try again', onPress: () => {} }}
            />
          </Section>
        </Stage>
        {element}
      </ThreadFoldersContext>
    </ThreadListContext>
  );
}

/**
 * Gives the skeleton a bounded height, as the stage around it scrolls and sets none.
 */
const styles = StyleSheet.create({ loading: { height: 360 } });
