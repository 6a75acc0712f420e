import { formatRecoveryCode } from './recovery-key';

export const INTRO = {
  title: 'Lock this thread',
  detail: 'Your password encrypts this thread.',
  points: [
    {
      sf: 'checkmark.shield.fill',
      title: 'Korvu cannot read it',
      detail: 'Your phone encrypts each message first.',
    },
    {
      sf: 'icloud.slash.fill',
      title: 'Korvu does not store files',
      detail: 'Your files go to the model only.',
    },
    {
      sf: 'exclamationmark.triangle.fill',
      title: 'You cannot reset the password',
      detail: 'Korvu gives you a recovery key.',
    },
  ],
  notes: [
    'A locked thread has no search, tools, documents, images, or memory. You cannot share it. Replies stop if you close Korvu.',
    'Korvu deletes the files and documents in this thread.',
  ],
  action: 'Set a password',
} as const;

export const PASSWORD = {
  title: 'Set a password',
  detail: 'This password opens the thread. Korvu does not store it.',
  field: 'Password',
  confirmation: 'Confirm password',
  action: 'Lock this thread',
  hint: 'Use a long password. A short sentence is better than a complex word.',
  weak: 'This password is weak. Korvu cannot reset it.',
  working: 'Locking…',
  wait: 'This can take a minute. Keep Korvu open.',
  noLine: 'There is no connection. You can leave: Korvu shows your recovery key when you open this thread again.',
  endsCall: 'Locking the thread ends your voice call about it.',
  empty: 'Enter a password.',
  mismatch: 'The two passwords are not the same.',
} as const;

export const KEY = {
  title: 'Save your recovery key',
  detail: 'Use this key if you forget the password. Korvu shows it one time.',
  copy: 'Copy',
  copied: 'Copied',
  share: 'Share',
  action: 'I saved it',
  blocked: 'Save the key first',
  warning: 'Any person with this key can read the thread.',
  copyFailed: 'Korvu cannot copy the key. Share it, or write it down.',
  shareFailed: 'Korvu cannot share the key. Copy it, or write it down.',
} as const;

export const DONE = {
  title: 'This thread is locked',
  detail: 'The thread stays open on this phone. Korvu asks for the password again after you close the app.',
  action: 'Continue',
} as const;

/** What the person shares to keep the key. */
export const recoveryNote = (key: string, date: Date): string =>
  `Korvu locked thread: recovery key

Created: ${date.toISOString().slice(0, 10)}

Recovery key:

    ${formatRecoveryCode(key)}

Use this key if you forget the password.

Korvu stores this thread encrypted. Korvu has no copy of the password
and no copy of this key. If you lose both, you cannot read the thread
again.

Keep this in a safe place. Any person with this key can read the thread.
`;

const GROUPS_A_LINE = 4;

/** The lines in which a key with its dashes is shown. */
export function recoveryKeyLines(dashed: string): string[] {
  const groups = dashed.split('-');
  const lines: string[] = [];
  for (let start = 0; start < groups.length; start += GROUPS_A_LINE) {
    lines.push(groups.slice(start, start + GROUPS_A_LINE).join('-'));
  }
  return lines;
}
