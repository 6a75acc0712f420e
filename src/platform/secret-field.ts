export interface SecretField {
  /** For each field in which a password, a key or another secret is written, also while its letters are shown. */
  mark: object;
  /** Whether the person is in such a field. */
  isTyped(): boolean;
  subscribe(listener: () => void): () => void;
}

/** On phones no web page hears what is written elsewhere. */
export const secretField: SecretField = { mark: {}, isTyped: () => false, subscribe: () => () => {} };
