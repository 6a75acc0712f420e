import { showAlert } from '@/platform/alert';

import { forgetOnSignOut } from './forget-user';

interface LayerAlert {
  title: string;
  message?: string;
}

const MOST_WAITING = 4;

/** How many layers hold alerts back, and the alerts that wait, the oldest first. */
let holds = 0;
let waiting: LayerAlert[] = [];

/** Shows an alert, if need be once no layer floats over the keyboard or the window any more. */
export function alertAfterLayer(title: string, message?: string) {
  if (holds === 0) showAlert(title, message);
  else if (!waiting.some((alert) => alert.title === title && alert.message === message)) {
    waiting = [...waiting, { title, message }].slice(-MOST_WAITING);
  }
}

/** Holds alerts back until the returned function is called. A layer calls it once, when it hides or goes away. */
export function holdLayerAlerts(): () => void {
  holds += 1;
  return () => {
    holds -= 1;
    const [first, ...others] = waiting;
    if (holds > 0 || !first) return;
    waiting = [];
    const paragraphs = [first.message, ...others.map(({ title, message }) => joined([title, message], '\n'))];
    showAlert(first.title, joined(paragraphs, '\n\n') || undefined);
  };
}

const joined = (texts: readonly (string | undefined)[], by: string) => texts.filter(Boolean).join(by);

forgetOnSignOut('alerts that wait', () => void (waiting = []));
