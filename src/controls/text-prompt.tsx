/*
 * Asks for a line of text, by the system's prompt if the platform has one and otherwise by a card
 * drawn in the app. On the second path the question is held in state, and the caller has to render
 * the returned element or nothing appears. Both paths end in the onPress of the pressed button,
 * with the text typed.
 */
import { useState } from 'react';

import { useLooseWords } from '@/app-state/loose-words';
import { systemPrompt } from '@/platform/system-prompt';

import { PromptCard } from './prompt-card';

interface PromptButton {
  text: string;
  style?: 'cancel' | 'destructive';
  /** The one that the return key presses. */
  isPreferred?: boolean;
  onPress?: (value: string) => void;
}

export interface TextQuestion {
  title: string;
  message?: string;
  value: string;
  keyboard?: 'url';
  buttons: readonly PromptButton[];
}

/** `ask` shows a dialog with a text field: the system's own where there is one. The caller draws `element`. */
export function useTextPrompt() {
  const [question, setQuestion] = useState<TextQuestion | null>(null);
  // Kept in state so that ask stays the same function through all renders, and callers can list it
  // as a dependency.
  const [ask] = useState(() => (next: TextQuestion) => {
    const { title, message, buttons, value, keyboard } = next;
    if (!systemPrompt) return setQuestion(next);
    // The system may report no text, and the buttons are promised a string, so that becomes ''.
    const answers = buttons.map(({ onPress, ...button }) => ({ ...button, onPress: (text?: string) => onPress?.(text ?? '') }));
    systemPrompt(title, message, answers, 'plain-text', value, keyboard);
  });
  const element = question && (
    <PromptDialog
      {...question}
      onAnswer={(answer) => {
        // The question goes first: in the other order, one that the answer asks through ask would
        // be cleared at once.
        setQuestion(null);
        answer?.();
      }}
    />
  );
  return { ask, element };
}

function PromptDialog({ title, message, value, keyboard, buttons, onAnswer }: TextQuestion & { onAnswer: (answer?: () => void) => void }) {
  const [text, setText] = useState(value);
  useLooseWords(text !== value);
  const press = (button?: PromptButton) => onAnswer(() => button?.onPress?.(text));
  return (
    <PromptCard
      title={title}
      message={message}
      field={{
        value: text,
        onChangeText: setText,
        'aria-label': title,
        autoCapitalize: 'none',
        autoCorrect: false,
        inputMode: keyboard,
        // Without a preferred button the return key closes the dialog and calls no handler.
        onSubmitEditing: () => press(buttons.find(({ isPreferred }) => isPreferred)),
      }}
      buttons={buttons.map((button) => ({
        label: button.text,
        isPreferred: button.isPreferred,
        isDestructive: button.style === 'destructive',
        onPress: () => press(button),
      }))}
      onCancel={() => onAnswer()}
    />
  );
}
