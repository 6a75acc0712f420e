import { redo, undo } from 'prosemirror-history';
import { Plugin, type Command } from 'prosemirror-state';

const COMMANDS: Partial<Record<string, Command>> = { historyUndo: undo, historyRedo: redo };

/** Gestures and menus take back what the browser has noted, and it doesn't know what the page has changed since. */
export const systemUndo = new Plugin({
  props: {
    handleDOMEvents: {
      beforeinput(view, event) {
        const command = COMMANDS[event.inputType];
        if (!command) return false;
        event.preventDefault();
        command(view.state, view.dispatch);
        return true;
      },
    },
  },
});
