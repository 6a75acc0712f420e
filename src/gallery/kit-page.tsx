/*
 * Shows one set of controls in several containers, next to pages for buttons, rows, folders and
 * long lists. The names in PAGES become the rows of the root page, and the route that NativeStack
 * gives to renderPage is looked up in PAGES again. Most pages sit in the common Page form, while
 * others build on StoreCanvas or a bare ScrollView. Values live in the component that draws them,
 * so no page hands state to another.
 */
import { useState, type ReactNode } from 'react';

import { Button } from '@/kit/button';
import { Chart } from '@/kit/chart';
import { ContentUnavailableView } from '@/kit/content-unavailable-view';
import { DisclosureGroup } from '@/kit/disclosure-group';
import { Form } from '@/kit/form';
import { Image } from '@/kit/image';
import { LabeledContent } from '@/kit/labeled-content';
import { LazyVStack } from '@/kit/lazy-stack';
import { Menu } from '@/kit/menu';
import {
  accessibilityLabel,
  background,
  buttonStyle,
  controlSize,
  disabled,
  font,
  foregroundStyle,
  frame,
  labelsHidden,
  lineLimit,
  navigationTitle,
  padding,
  pickerStyle,
  refreshable,
  searchable,
  shapes,
  tag,
  tint,
  type Modifiers,
} from '@/kit/modifiers';
import { useNativeState } from '@/kit/native-state';
import { CategoryChips } from '@/kit/pages/category-chips';
import { NativeStack } from '@/kit/pages/native-stack';
import { routeOf } from '@/kit/pages/routes';
import { StoreCanvas } from '@/kit/pages/store-canvas';
import { StoreLoading, StoreNotice } from '@/kit/pages/store-notice';
import { Picker } from '@/kit/picker';
import { ProgressView } from '@/kit/progress-view';
import { ActionRow, QuietActionRow } from '@/kit/rows/action-row';
import { PrimaryButton, RowButton } from '@/kit/rows/buttons';
import { LineField, ProseField, SecretField } from '@/kit/rows/fields';
import { useBegunText } from '@/kit/rows/begun-text';
import { useNativeText } from '@/kit/rows/native-text';
import { NavRow } from '@/kit/rows/nav-row';
import { FactRow, LoadingRow, StaticRow, Unavailable } from '@/kit/rows/plain-rows';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { ScrollView } from '@/kit/scroll-view';
import { Section } from '@/kit/section';
import { RoundedRectangle } from '@/kit/shapes';
import { Slider } from '@/kit/slider';
import { Divider, HStack, Spacer, VStack, ZStack } from '@/kit/stacks';
import { SwipeActions } from '@/kit/swipe-actions';
import { Text } from '@/kit/text';
import { TextField } from '@/kit/text-field';
import { Toggle } from '@/kit/toggle';
import { Toolbar, ToolbarItem } from '@/kit/toolbar';
import { FolderShelf } from '@/library/folder-shelf';
import { LibraryHostProvider, type LibraryHost } from '@/library/host';

/**
 * One function for the presses that need a handler but should change nothing on the page.
 */
const nothing = () => {};
/**
 * Resolves after 1.2 seconds and never rejects. Page gives it to refreshable, so that a refresh
 * has something to wait for although no data is loaded.
 */
const soon = () => new Promise<void>((resolve) => setTimeout(resolve, 1200));

/**
 * Each key is both the title in the root list and the route, so a renamed key changes the two
 * together. The list follows the order of the keys here; a key that is a whole number, such as
 * '60', would jump to the front, as JavaScript puts those first. The values are functions because
 * Page, Buttons and Folders are constants declared further down, which can't be read until the
 * module has loaded.
 */
const PAGES: Record<string, () => ReactNode> = {
  'In a section': () => <Page title="In a section">{<InSection />}</Page>,
  'In a form': () => (
    <Page title="In a form">
      <Controls />
    </Page>
  ),
  'In stacks': () => (
    <ScrollView modifiers={[navigationTitle('In stacks')]}>
      <VStack modifiers={[padding({ all: 16 })]} spacing={16}>
        <HStack>
          <Spacer />
        </HStack>
        <Controls />
      </VStack>
    </ScrollView>
  ),
  'Switched off': () => (
    <Page title="Switched off" modifiers={[disabled()]}>
      <InSection />
    </Page>
  ),
  Buttons: () => <Buttons />,
  // Rows uses hooks, so it has to be an element. Called as Rows(), it would run its hooks as part
  // of whichever component calls renderPage.
  Rows: () => <Rows />,
  'Text and boxes': () => <Boxes />,
  Folders: () => <Folders />,
  'Sixty fields': () => <SixtyFields />,
  'Two thousand rows': () => <ManyRows />,
};

/** Each control of the kit in each of its places. */
export default function KitPage() {
  // The root form holds just names; a page's elements are made when renderPage is called with its
  // route. A route that isn't in PAGES gives undefined instead of throwing, thanks to the optional
  // call.
  return (
    <NativeStack
      root={
        <Page title="Kit">
          <Section footer="Each page shows the same controls in another place.">
            {Object.keys(PAGES).map((name) => (
              <NavRow key={name} value={name} title={name} />
            ))}
          </Section>
        </Page>
      }
      renderPage={(route) => PAGES[route]?.()}
      onClose={nothing}
    />
  );
}

/**
 * The caller's modifiers are appended to the title and the refresh, so they add to these two and
 * don't replace them. That is how 'Switched off' lays disabled() on the whole form. The menu in
 * the toolbar comes with each page built on this form, and its sections cover a picker, a toggle,
 * a nested menu and a destructive button.
 */
const Page = ({ title, modifiers = [], children }: { title: string; modifiers?: Modifiers; children: ReactNode }) => (
  <Form modifiers={[navigationTitle(title), refreshable(soon), ...modifiers]}>
    {children}
    <ToolbarItem>
      <Menu label="More" systemImage="ellipsis" modifiers={[accessibilityLabel('More')]}>
        <Section title="View">
          <SortPicker />
        </Section>
        <Section>
          <Toggle label="Show hidden" systemImage="eye" isOn />
          <Menu label="Move to folder">
            <Button label="Hikes" systemImage="folder" onPress={nothing} />
          </Menu>
        </Section>
        <Section>
          <Button label="Delete" systemImage="trash" role="destructive" onPress={nothing} />
        </Section>
      </Menu>
    </ToolbarItem>
  </Form>
);

/**
 * Two pages use this same card, so apart from the title 'Switched off' differs from 'In a section'
 * by its disabled() modifier alone.
 */
const InSection = () => (
  <Section title="All controls" footer="A note under the card.">
    <Controls />
  </Section>
);

/**
 * Built once and shared by both pickers in Controls. The tag carries the value that belongs to
 * selection, and the state there starts at 'Auto', so a change to that name has to be made in both
 * places.
 */
const OPTIONS = ['Auto', 'Wade 3', 'Heron'].map((name) => (
  <Text key={name} modifiers={[tag(name)]}>
    {name}
  </Text>
));

/**
 * Returns a fragment, not a box, so the controls become direct children of the Section, Form or
 * VStack around them and show how that container lays them out. The state belongs to each mounted
 * copy: moving the slider on one page leaves the other pages as they were.
 */
function Controls() {
  const [isOn, setIsOn] = useState(true);
  // Both model pickers read and write this one value, so a choice in the segmented one shows in
  // the other too.
  const [model, setModel] = useState('Auto');
  // Feeds the slider, the labelled text and the first ProgressView. At the start 0.4 reads as
  // "0.40" through toFixed(2). The second ProgressView gets no value, to show the form without a
  // known end.
  const [level, setLevel] = useState(0.4);
  // The field takes the state object itself, not a string with a change handler as the slider does
  // with its number.
  const note = useNativeState('');
  return (
    <>
      <Text>Words</Text>
      <Button label="Button" systemImage="sparkles" onPress={nothing} />
      <Button label="Delete" role="destructive" onPress={nothing} />
      <Button label="Bordered" modifiers={[buttonStyle('bordered')]} onPress={nothing} />
      <Menu label="Menu">
        <Button label="Rename" systemImage="pencil" onPress={nothing} />
        <Button label="Delete" systemImage="trash" role="destructive" onPress={nothing} />
      </Menu>
      <Toggle label="Toggle" isOn={isOn} onIsOnChange={setIsOn} />
      <Picker label="Model" selection={model} onSelectionChange={setModel}>
        {OPTIONS}
      </Picker>
      <Picker label="Model" selection={model} onSelectionChange={setModel} modifiers={[pickerStyle('segmented')]}>
        {OPTIONS}
      </Picker>
      <Slider value={level} onValueChange={setLevel} modifiers={[accessibilityLabel('Frost')]} />
      <TextField text={note} placeholder="Field" />
      <LabeledContent label="Label">
        <Text>{level.toFixed(2)}</Text>
      </LabeledContent>
      <ProgressView value={level} />
      <ProgressView />
      <DisclosureGroup label="Two more">
        <Text>One</Text>
        <Text>Two</Text>
      </DisclosureGroup>
      <SwipeRow />
    </>
  );
}

/**
 * The line of text below the row proves which action ran: a press raises the number, and Forget
 * replaces the words. Pin has no effect on it.
 */
function SwipeRow() {
  const [presses, setPresses] = useState(0);
  // Nothing sets this back to false, so 'Forgotten' stays until the row is mounted anew, even
  // while further presses are still counted.
  const [isForgotten, setIsForgotten] = useState(false);
  return (
    <>
      <SwipeActions>
        <Button label="Swipe me" onPress={() => setPresses(presses + 1)} />
        <SwipeActions.Actions edge="trailing">
          <Button label="Forget" systemImage="trash.fill" role="destructive" onPress={() => setIsForgotten(true)} />
        </SwipeActions.Actions>
        <SwipeActions.Actions edge="leading">
          <Button label="Pin" systemImage="pin" onPress={nothing} />
        </SwipeActions.Actions>
      </SwipeActions>
      <Text>{isForgotten ? 'Forgotten' : `Pressed ${presses} times`}</Text>
    </>
  );
}

/**
 * Holds its own choice, so that Page needs no state and a new order redraws the picker rather than
 * the whole form. The starting 'name' has to match one of the two tags.
 */
function SortPicker() {
  const [sort, setSort] = useState('name');
  return (
    <Picker label="Sort by" selection={sort} onSelectionChange={setSort}>
      <Text modifiers={[tag('name')]}>Name</Text>
      <Text modifiers={[tag('date')]}>Date</Text>
    </Picker>
  );
}

/**
 * With "as const" the entries keep their literal types, which lets buttonStyle and controlSize
 * check them. A plain array would widen them to string. The order here is the order on the page.
 */
const STYLES = ['plain', 'borderless', 'bordered', 'borderedProminent'] as const;
const SIZES = ['mini', 'small', 'regular', 'large', 'extraLarge'] as const;

/**
 * The style is set on the HStack and not on the buttons, so each section shows how a style passes
 * down to a plain, a destructive and a disabled button: four styles by three buttons make twelve.
 * Below, it is the other way round for size: 'bordered' comes from the VStack, and each of the
 * five buttons sets its own controlSize.
 */
const Buttons = () => (
  <Page title="Buttons">
    {STYLES.map((style) => (
      <Section key={style} title={style}>
        <HStack modifiers={[buttonStyle(style)]}>
          <Button label="Save" systemImage="checkmark" onPress={nothing} />
          <Button label="Delete" role="destructive" onPress={nothing} />
          <Button label="Off" modifiers={[disabled()]} onPress={nothing} />
        </HStack>
      </Section>
    ))}
    <VStack alignment="leading" modifiers={[buttonStyle('bordered')]}>
      {SIZES.map((size) => (
        <Button key={size} label={size} modifiers={[controlSize(size)]} onPress={nothing} />
      ))}
    </VStack>
  </Page>
);

function Rows() {
  // Shared by the row 'Works' and the buttons 'Use' and 'Save', so the three show their busy look
  // together. 'Works' can just turn it on; the handlers that turn it off again sit with the two
  // buttons, which flip it.
  const [isBusy, setIsBusy] = useState(false);
  const name = useNativeText('Ada');
  // The line break in the starting text gives ProseField more than one line to lay out from the
  // first draw. The other two fields take their text from useNativeText, one with a start and one
  // without.
  const prose = useBegunText('gallery', 'Several lines\nof words', { isProse: true });
  const secret = useNativeText();
  return (
    <Page title="Rows">
      <Section header={<SectionHeader>Header</SectionHeader>} footer={<SectionFooter error="Couldn't save that.">Footer</SectionFooter>}>
        <NavRow value="Rows" title="Title" subtitle="Subtitle" detail="Detail" badgeText="3" />
        <RowLabel title="Failed" subtitle="The reason why this went wrong, which may take more than one line." failed />
        <LoadingRow />
        <StaticRow>Static</StaticRow>
        <FactRow label="Fact" value="Value" />
        <ActionRow title="Leads out" subtitle="Subtitle" external onPress={nothing} />
        <ActionRow title="Works" busy={isBusy} onPress={() => setIsBusy(true)} />
        <QuietActionRow title="Unavailable" unavailable onPress={nothing} />
        <HStack>
          <RowLabel title="With a button" />
          <Spacer />
          <RowButton label="Use" width={64} busy={isBusy} onPress={() => setIsBusy(!isBusy)} />
          <RowButton label="Remove" destructive onPress={nothing} />
        </HStack>
        <LineField text={name} kind="name" label="Name" placeholder="Name" />
        <ProseField text={prose} label="About you" placeholder="About you" lines={5} />
        <SecretField text={secret} label="Key" placeholder="Key" />
      </Section>
      <PrimaryButton label="Save" busy={isBusy} onPress={() => setIsBusy(!isBusy)} />
      <Unavailable title="Nothing here" symbol="tray" description="Come back later." onRetry={nothing} />
    </Page>
  );
}

/**
 * The slices follow from y: the sum is 3 + 1 + 1 = 5, so the first takes three fifths of the
 * circle, or 216 degrees, and the others 72 degrees each.
 */
const SPENDING = [
  { x: 'Wade', y: 3, color: '#5b8def' },
  { x: 'Heron', y: 1, color: '#e2a03f' },
  { x: 'Other', y: 1, color: '#7fb069' },
];

const Boxes = () => {
  // Moves the mark among the chips and nothing else; the boxes below don't depend on it. It has to
  // be one of the names in shelves for a chip to start as chosen.
  const [shelf, setShelf] = useState('Docs');
  return (
    <StoreCanvas title="Text and boxes">
      <CategoryChips shelves={['Docs', 'Search', 'Business & finance', 'Media']} chosen={shelf} onChoose={setShelf} />
      <VStack alignment="leading" spacing={16} modifiers={[padding({ all: 20 })]}>
        <Text>
          A sentence with <Text modifiers={[foregroundStyle('#e7000b'), font({ weight: 'bold' })]}>a run</Text> of its own.
        </Text>
        <HStack>
          <Text modifiers={[font({ textStyle: 'title2', weight: 'bold' })]}>Title</Text>
          <Spacer />
          <Text modifiers={[foregroundStyle({ type: 'hierarchical', style: 'tertiary' }), lineLimit(1)]}>far away</Text>
        </HStack>
        <Divider />
        <HStack alignment="top">
          <Text modifiers={[padding(), background('#5b8def', shapes.roundedRectangle({ cornerRadius: 12 }))]}>Padded</Text>
          <Divider />
          <RoundedRectangle cornerRadius={4} modifiers={[frame({ width: 20, height: 20 })]} />
          <ZStack alignment="topTrailing">
            <Image systemName="folder" size={44} />
            <Image systemName="checkmark.circle.fill" size={16} color="#5b8def" />
          </ZStack>
        </HStack>
        <Chart
          type="pie"
          data={SPENDING}
          pieStyle={{ innerRadius: 0.6, angularInset: 1.5 }}
          modifiers={[frame({ height: 176, width: 176 }), accessibilityLabel('Spending')]}
        />
        <Toggle isOn modifiers={[labelsHidden(), accessibilityLabel('Bare switch')]} />
        <ContentUnavailableView title="Nothing yet" systemImage="doc" description="What you make stands here." />
      </VStack>
    </StoreCanvas>
  );
};

/**
 * The second entry carries both special cases, a name too long for a narrow cell and a projectId.
 * The ids have to differ, as they are what tells the folders apart.
 */
const FOLDERS = [
  { id: 'a', name: 'Hikes' },
  { id: 'b', name: 'Bread and other things with a long name', projectId: 'p' },
  { id: 'c', name: 'Receipts' },
];
/** As much of a library as its folders ask for. */
const LIBRARY = {
  folders: FOLDERS,
  actions: { renameFolder: nothing, removeFolder: async () => true },
  openProject: nothing,
  askName: nothing,
} as unknown as LibraryHost;

/**
 * The shelves get no folders as props, so they need the provider around them, and both layouts
 * draw from the same LIBRARY. That object is cast through unknown: if FolderShelf starts to use
 * another field of the host, the compiler won't ask for it here, and it must be added by hand. Its
 * removeFolder answers true but leaves FOLDERS as it is.
 */
const Folders = () => (
  <LibraryHostProvider value={LIBRARY}>
    <StoreCanvas title="Folders">
      <FolderShelf layout="grid" />
      <FolderShelf layout="list" />
      <StoreLoading />
      <StoreNotice title="Nothing here" description="Files that you add stand here." symbol="tray" />
    </StoreCanvas>
  </LibraryHostProvider>
);

/**
 * One field is bound to a native text and 59 stand alone, which makes sixty. The index starts at
 * 0, so index + 2 runs from 'Field 2' to 'Field 60'.
 */
function SixtyFields() {
  const first = useNativeText();
  // The footer shows whether typing in the first field reaches the page. It counts UTF-16 units,
  // so an emoji may add two or more.
  return (
    <Page title="Sixty fields">
      <Section footer={`${first.value.length} characters`}>
        <LineField text={first} kind="name" label="Field 1" placeholder="Field 1" />
        {Array.from({ length: 59 }, (_, index) => (
          <TextField key={index} placeholder={`Field ${index + 2}`} />
        ))}
      </Section>
    </Page>
  );
}

/**
 * Made once when the module loads, so typing in the search filters the same strings again and
 * doesn't build them anew. They must stay distinct, because keyExtractor uses the row itself as
 * its key.
 */
const MANY = Array.from({ length: 2000 }, (_, index) => `Row ${index + 1}`);

function ManyRows() {
  // searchable gets undefined in place of a text, so the words come in through onChange alone, and
  // each change filters the rows again.
  const [query, setQuery] = useState('');
  // An empty query keeps all 2000 rows. Capitals count: 'row' finds nothing, while '199' finds
  // twelve, namely 199, 1199 and 1990 to 1999.
  const rows = MANY.filter((row) => row.includes(query));
  return (
    <Toolbar>
      <StoreCanvas title="Two thousand rows" modifiers={[searchable(undefined, { prompt: 'Search rows', onChange: setQuery })]}>
        <LazyVStack.ForEach data={rows} keyExtractor={(row) => row}>
          {({ item }) => <ManyRow title={item} />}
        </LazyVStack.ForEach>
      </StoreCanvas>
      <Toolbar.Content>
        <ToolbarItem placement="topBarTrailing">
          <Button label="Add" systemImage="plus" onPress={nothing} />
        </ToolbarItem>
      </Toolbar.Content>
    </Toolbar>
  );
}

/**
 * Draws from its title alone and keeps no state, so a row can leave the lazy list and come back
 * unchanged. The menu's label is just a picture; the title in its accessibility label tells one
 * row's menu from the next for a screen reader.
 */
const ManyRow = ({ title }: { title: string }) => (
  <HStack spacing={12} modifiers={[padding({ horizontal: 20, vertical: 9 })]}>
    <Image systemName="doc" size={20} modifiers={[frame({ width: 44, height: 44 }), tint('clear')]} />
    <VStack alignment="leading" spacing={2}>
      <Text modifiers={[lineLimit(1)]}>{title}</Text>
      <Text modifiers={[font({ textStyle: 'subheadline' }), foregroundStyle({ type: 'hierarchical', style: 'secondary' })]}>
        {routeOf('library', title)}
      </Text>
    </VStack>
    <Spacer />
    <Menu label={<Image systemName="ellipsis" size={17} />} modifiers={[accessibilityLabel(`More for ${title}`)]}>
      <Button label="Rename" onPress={nothing} />
    </Menu>
  </HStack>
);
