import { useState } from 'react';

import { useLooseWords } from '@/app-state/loose-words';

import { PromptCard } from './prompt-card';

export interface NameRequest {
  title: string;
  /** The id of what has the name. */
  about?: string;
  placeholder: string;
  initialValue: string;
  confirmLabel: string;
  /** Only another name can be saved. */
  mustChange: boolean;
  maxLength?: number;
  onSubmit: (name: string) => void;
}

/** `ask` shows a dialog for a name, and `close` takes it away. `about` is what the one on show asks about. The caller draws `element`. */
export function useNamePrompt() {
  const [request, setRequest] = useState<NameRequest | null>(null);
  const close = () => setRequest(null);
  const element = request && (
    <NameDialog
      {...request}
      onCancel={close}
      onSubmit={(name) => {
        close();
        request.onSubmit(name);
      }}
    />
  );
  return { ask: setRequest, close, about: request?.about, element };
}

function NameDialog(props: NameRequest & { onCancel: () => void }) {
  const { title, placeholder, initialValue, confirmLabel, mustChange, maxLength, onSubmit, onCancel } = props;
  const [text, setText] = useState(initialValue);
  useLooseWords(text !== initialValue);
  const name = text.trim();
  const isValid = name !== '' && !(mustChange && name === initialValue.trim());
  const save = () => {
    if (isValid) onSubmit(name);
  };
  return (
    <PromptCard
      title={title}
      field={{
        value: text,
        onChangeText: setText,
        placeholder,
        'aria-label': placeholder,
        selectTextOnFocus: true,
        onSubmitEditing: save,
        maxLength,
      }}
      buttons={[
        { label: 'Cancel', onPress: onCancel },
        { label: confirmLabel, disabled: !isValid, onPress: save },
      ]}
      onCancel={onCancel}
    />
  );
}
