/*
 * Checks which sizes useMeasuresFor lets through to the backend, and when it gives no reporter at
 * all. Reports are gathered by thread, so the first test flushes the thread before it looks at
 * what was sent.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { useMeasuresFor } from './message-measures';
import { flush } from './size-reports';

const send = vi.fn().mockResolvedValue(null);

const message = { threadId: 't', messageId: 'm', locked: false };
const measuresFor = (changes: object) => renderHook(() => useMeasuresFor({ ...message, send, ...changes })).result.current;

test('sizes of web pictures and cards go to the backend in whole numbers', async () => {
  const { report } = measuresFor({});
  // Math.round takes 10.5 up to 11 and 20.4 down to 20.
  report?.picture('https://example.com/a.png', 10.5, 20.4);
  // This report and the next two must be dropped: the first is no web address, and the others have
  // a side of 0.
  report?.picture('file:///phone/b.png', 10, 20);
  report?.picture('https://example.com/c.png', 0, 20);
  report?.diagram('d', 5, 0);
  await flush('t');
  expect(send.mock.calls.map(([, args]) => args)).toEqual([
    { threadId: 't', sizes: [{ messageId: 'm', url: 'https://example.com/a.png', width: 11, height: 20 }] },
  ]);
});

// Each case is enough on its own to stop reports, but only the lock sets offDisk.
test.each([{ locked: true, offDisk: true }, { sealed: true }, { pending: true }, { threadId: null }])(
  'a message with %o reports nothing and still knows its sizes',
  ({ offDisk, ...changes }: { offDisk?: boolean }) => {
    const pictures = { a: { width: 1, height: 1 } };
    // toEqual treats an undefined property like a missing one, so offDisk may be absent from the
    // result.
    expect(measuresFor({ ...changes, pictures })).toEqual({ pictures, cards: undefined, report: null, offDisk });
  },
);
