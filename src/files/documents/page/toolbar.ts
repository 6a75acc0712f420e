/*
 * Builds the formatting bar and keeps its buttons in step with the editor. The tools are described
 * as data first, then turned into groups of buttons once. A command serves twice: a click runs it
 * with the dispatch of the view, and a refresh calls it with the state alone to learn whether it
 * applies. The caller has to pass the state to the returned function at the start and after
 * changes, because only that hides groups and disables buttons.
 */
import back from '@tabler/icons/outline/arrow-back-up.svg';
import forward from '@tabler/icons/outline/arrow-forward-up.svg';
import quote from '@tabler/icons/outline/blockquote.svg';
import bold from '@tabler/icons/outline/bold.svg';
import code from '@tabler/icons/outline/code.svg';
import addColumn from '@tabler/icons/outline/column-insert-right.svg';
import dropColumn from '@tabler/icons/outline/column-remove.svg';
import h1 from '@tabler/icons/outline/h-1.svg';
import h2 from '@tabler/icons/outline/h-2.svg';
import h3 from '@tabler/icons/outline/h-3.svg';
import outward from '@tabler/icons/outline/indent-decrease.svg';
import inward from '@tabler/icons/outline/indent-increase.svg';
import italic from '@tabler/icons/outline/italic.svg';
import link from '@tabler/icons/outline/link.svg';
import numbers from '@tabler/icons/outline/list-numbers.svg';
import bullets from '@tabler/icons/outline/list.svg';
import addRow from '@tabler/icons/outline/row-insert-bottom.svg';
import dropRow from '@tabler/icons/outline/row-remove.svg';
import rule from '@tabler/icons/outline/separator-horizontal.svg';
import codeBlock from '@tabler/icons/outline/source-code.svg';
import strike from '@tabler/icons/outline/strikethrough.svg';
import dropTable from '@tabler/icons/outline/table-minus.svg';
import table from '@tabler/icons/outline/table.svg';
import { redo, undo } from 'prosemirror-history';
import type { Command, EditorState } from 'prosemirror-state';
import { addColumnAfter, addRowAfter, deleteTable, isInTable } from 'prosemirror-tables';
import type { EditorView } from 'prosemirror-view';

import {
  around,
  askForLink,
  indent,
  insertRule,
  insertTable,
  isMarked,
  linkAt,
  outdent,
  toggleBlock,
  toggleList,
  toggleLook,
  toggleQuote,
  type Refuse,
} from './commands';
import { schema } from './schema';
import { removeColumn, removeRow } from './table-commands';

const { nodes, marks } = schema;

interface Tool {
  label: string;
  /**
   * The source text of an SVG, not an address: it is put into the button as markup.
   */
  icon: string;
  /**
   * Has to change nothing when it is called without a dispatch, since each refresh of a visible
   * group does so.
   */
  command: Command;
  /**
   * Left out for tools that are no switches, such as Undo. Their buttons get no pressed state.
   */
  isOn?: (state: EditorState) => boolean;
}

/**
 * Both are handed on to the commands. The bar itself calls neither.
 */
interface Options {
  refuse: Refuse;
  onLink: (present: string | null) => void;
}

/**
 * A group without `isShown` is always visible. Groups and tools stand on the bar in the order of
 * this list.
 */
function toolsOf({ refuse, onLink }: Options): { tools: Tool[]; isShown?: (state: EditorState) => boolean }[] {
  const heading = (level: number, icon: string): Tool => ({
    label: `Heading ${level}`,
    icon,
    command: toggleBlock(refuse, nodes.heading!, { level }),
    // In a second-level heading only `Heading 2` is on. Outside a heading the chain gives
    // undefined, which equals no level.
    isOn: (state) => around(state, nodes.heading!)?.node.attrs.level === level,
  });
  // The name has to be a mark of the schema. The `!` hides a wrong one from the type checker.
  const words = (label: string, icon: string, name: string): Tool => ({
    label,
    icon,
    command: toggleLook(refuse, marks[name]!),
    isOn: (state) => isMarked(state, marks[name]!),
  });
  const list = (label: string, icon: string, name: string): Tool => ({
    label,
    icon,
    command: toggleList(refuse, nodes[name]!),
    // Asks for both kinds of list at once and compares the type of the one found, so at most one
    // of the two list buttons is on.
    isOn: (state) => around(state, nodes.bullet_list!, nodes.ordered_list!)?.node.type === nodes[name],
  });
  return [
    {
      tools: [
        { label: 'Undo', icon: back, command: undo },
        { label: 'Redo', icon: forward, command: redo },
      ],
    },
    {
      isShown: isInTable,
      tools: [
        { label: 'Add row', icon: addRow, command: addRowAfter },
        { label: 'Add column', icon: addColumn, command: addColumnAfter },
        { label: 'Delete row', icon: dropRow, command: removeRow },
        { label: 'Delete column', icon: dropColumn, command: removeColumn },
        { label: 'Delete table', icon: dropTable, command: deleteTable },
      ],
    },
    { tools: [heading(1, h1), heading(2, h2), heading(3, h3)] },
    {
      tools: [
        words('Bold', bold, 'strong'),
        words('Italic', italic, 'em'),
        words('Strikethrough', strike, 'strike'),
        words('Code', code, 'code'),
        { label: 'Link', icon: link, command: askForLink(refuse, onLink), isOn: (state) => linkAt(state) !== null },
      ],
    },
    {
      tools: [
        list('Bulleted list', bullets, 'bullet_list'),
        list('Numbered list', numbers, 'ordered_list'),
        { label: 'Indent', icon: inward, command: indent },
        { label: 'Outdent', icon: outward, command: outdent },
        { label: 'Quote', icon: quote, command: toggleQuote(refuse), isOn: (state) => around(state, nodes.blockquote!) !== null },
        {
          label: 'Code block',
          icon: codeBlock,
          command: toggleBlock(refuse, nodes.code_block!),
          isOn: (state) => around(state, nodes.code_block!) !== null,
        },
        { label: 'Line', icon: rule, command: insertRule(refuse) },
        { label: 'Table', icon: table, command: insertTable(refuse), isOn: isInTable },
      ],
    },
  ];
}

/** In milliseconds. The second tap of two presses no button that has only come to lie there with the first. */
const DOUBLE_TAP = 400;

/** Fills the bar with buttons, and gives what shows their state. */
export function createToolbar(bar: HTMLElement, getView: () => EditorView, options: Options) {
  bar.setAttribute('role', 'toolbar');
  bar.setAttribute('aria-label', 'Formatting');
  // The cursor, and with it the keyboard, stays in the text, also when a button that can't be pressed is.
  bar.addEventListener('mousedown', (event) => event.preventDefault());
  // A mouse has only an upright wheel.
  bar.addEventListener('wheel', ({ deltaX, deltaY }) => void (deltaX || (bar.scrollLeft += deltaY)), { passive: true });
  // Minus infinity lets the first click through. With 0, clicks in the first 400 ms of the page
  // would be dropped.
  let movedAt = -Infinity;
  // The elements are made once. Later refreshes only change their attributes, so the focus and the
  // scroll position aren't lost to a rebuild.
  const groups = toolsOf(options).map(({ tools, isShown }) => {
    const group = bar.appendChild(document.createElement('div'));
    group.className = 'bar-group';
    const buttons = tools.map(({ label, icon, command, isOn }) => {
      const button = group.appendChild(document.createElement('button'));
      // Without this a button inside a form would submit it.
      button.type = 'button';
      button.className = 'bar-button';
      // The button holds just a picture, so its name for screen readers has to be given here. The
      // title shows the same words to a mouse.
      button.ariaLabel = label;
      button.title = label;
      // Only the outer size changes from 24 to 20. The view box doesn't match the pattern and
      // keeps its 24 units, so the drawing shrinks as a whole instead of being cut off.
      button.innerHTML = icon.replace(/width="24"|height="24"/g, (size) => size.replace('24', '20'));
      button.addEventListener('click', () => {
        // The time is shared by the whole bar, since the second tap may hit another button than
        // the first. If a tap at 1000 ms moved its button, clicks before 1400 ms do nothing.
        if (performance.now() - movedAt < DOUBLE_TAP) return;
        const view = getView();
        // A command can show or hide the table group, which pushes the buttons behind it aside.
        // The place is compared right after the command, so a move is noticed only if the refresh
        // runs during the dispatch.
        const place = button.offsetLeft;
        command(view.state, view.dispatch, view);
        if (button.offsetLeft !== place) movedAt = performance.now();
      });
      return { button, command, isOn };
    });
    return { group, buttons, isShown };
  });

  // Tab belongs to the text, so another key leads out of it to the buttons. The way back is Tab, or Escape.
  bar.addEventListener('keydown', (event) => {
    // Other keys keep their usual effect, so Tab and Enter work on the buttons as on any page.
    if (event.key !== 'Escape') return;
    event.preventDefault();
    getView().focus();
  });
  // The view is needed right here, so it has to exist before the bar is made. This listener stays
  // with that view's element, whereas a click asks for the view anew.
  getView().dom.addEventListener('keydown', (event) => {
    if (!event.altKey || event.key !== 'F10') return;
    event.preventDefault();
    // Finds the first button that can be pressed in a visible group. It relies on the `hidden` and
    // `disabled` that the last refresh set. If there is none, the focus stays in the text.
    bar.querySelector<HTMLElement>('.bar-group:not([hidden]) > :enabled')?.focus();
  });

  return (state: EditorState) => {
    for (const { group, buttons, isShown } of groups) {
      group.hidden = isShown ? !isShown(state) : false;
      // Commands of a hidden group aren't asked. Its buttons keep their old state until the group
      // shows again, and are then brought up to date in the same pass.
      if (group.hidden) continue;
      for (const { button, command, isOn } of buttons) {
        // No dispatch is given, so the command only answers whether it could run in this state.
        button.disabled = !command(state);
        // The attribute takes the words `true` and `false`, not a boolean.
        if (isOn) button.ariaPressed = String(isOn(state));
      }
    }
  };
}
