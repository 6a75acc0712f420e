/*
 * An Add menu with two choices, a new skill or an MCP server, that opens nothing by itself: what
 * follows a choice is up to the callbacks that its caller hands in.
 */
import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel } from '@/kit/modifiers';
import { RowLabel } from '@/kit/rows/row-label';
import { KIND_SYMBOLS } from '@/store/kinds';

interface AddMenuProps {
  onNewSkill: () => void;
  onNewServer: () => void;
}

/** Adds something of one's own. */
export const AddMenu = ({ onNewSkill, onNewServer }: AddMenuProps) => (
  <Menu label={<RowLabel title="Add" />} modifiers={[accessibilityLabel('Add')]}>
    <Button label="New skill" systemImage={KIND_SYMBOLS['custom-skill'].sf} onPress={onNewSkill} />
    <Button label="MCP server" systemImage={KIND_SYMBOLS.server.sf} onPress={onNewServer} />
  </Menu>
);
