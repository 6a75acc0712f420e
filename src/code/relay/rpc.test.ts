/*
 * Drives an `Rpc` over a fake socket that parses and collects what is sent, while `hear` plays the
 * computer's side. Each test has a fresh connection, so its first request has the id `1`, which
 * the frames rely on.
 */
import { expect, it, vi } from 'vitest';

import { Rpc, RpcError } from './rpc';

function connect() {
  const sent: Record<string, unknown>[] = [];
  const rpc = new Rpc({ send: (text) => void sent.push(JSON.parse(text)) });
  // One frame goes bare and several go as a list, the two forms that `receive` takes.
  const hear = (...frames: unknown[]) => rpc.receive(JSON.stringify(frames.length === 1 ? frames[0] : frames));
  return { rpc, sent, hear };
}

it('acknowledges each batch before it hands it over, also one that nobody waits for', () => {
  const { rpc, sent, hear } = connect();
  // This is checked inside the callback, so it fails if the values are handed over before the
  // acknowledgement is sent.
  const onValues = vi.fn(() => expect(sent.at(-1)).toEqual({ _tag: 'Ack', requestId: '1' }));
  const onEnd = vi.fn();
  rpc.stream('count', {}, onValues, onEnd);
  hear({ _tag: 'Chunk', requestId: '1', values: [1, 2] }, 'noise', { _tag: 'Exit', requestId: '1', exit: { _tag: 'Success' } });
  // The exit has already removed the request, so these values reach nobody. They are acknowledged
  // all the same, which makes the second `Ack`.
  hear({ _tag: 'Chunk', requestId: '1', values: [3] });
  expect(onValues.mock.calls).toEqual([[[1, 2]]]);
  expect(onEnd.mock.calls).toEqual([[undefined]]);
  expect(sent.filter(({ _tag: tag }) => tag === 'Ack')).toHaveLength(2);
});

it('calls a stream off once, without a word to its reader', () => {
  const { rpc, sent } = connect();
  const onEnd = vi.fn();
  const cancel = rpc.stream('count', {}, () => {}, onEnd);
  cancel();
  cancel();
  // The cancelled stream is no longer pending, so the end of the line finds no reader to tell.
  rpc.end(new RpcError('Gone'));
  expect(sent.slice(1)).toEqual([{ _tag: 'Interrupt', requestId: '1' }]);
  expect(onEnd).not.toHaveBeenCalled();
});

/**
 * The odd cause in front has to be passed over for the failure behind it to be found.
 */
const fail = (error: object) => ({ _tag: 'Failure', cause: [{ _tag: 'Odd' }, { _tag: 'Fail', error }] });

// A message is kept as it came, spaces included, while a detail is trimmed and gets the reason in
// brackets. A blank text gives way to the next choice, down to the tag. A cause may also stand
// alone, without a list.
it.each<[unknown, string, string | undefined]>([
  [fail({ _tag: 'Taken', message: ' Taken by another. ' }), ' Taken by another. ', 'Taken'],
  [fail({ _tag: 'Taken', message: '  ', detail: ' In use ', reason: 'lock' }), 'In use (lock)', 'Taken'],
  [fail({ _tag: 'Taken', message: '  ', detail: ' ' }), 'Taken', 'Taken'],
  [fail({}), 'Dovra Code turned that down.', undefined],
  [{ cause: { _tag: 'Die', defect: { message: 'Boom\n at line 1' } } }, 'Boom', 'Defect'],
  [{ cause: { _tag: 'Interrupt' } }, 'It was stopped.', 'Interrupt'],
  [undefined, 'Dovra Code hit an error.', undefined],
])('words the failure %j', async (exit, message, tag) => {
  const { rpc, hear } = connect();
  const call = rpc.call('go', {});
  hear({ _tag: 'Exit', requestId: '1', exit });
  await expect(call).rejects.toMatchObject({ message, tag, lost: false });
});

it('is over after a defect of the whole line', async () => {
  const { rpc, sent, hear } = connect();
  const call = rpc.call('go', {});
  hear({ _tag: 'Defect', defect: 'Out of memory' });
  await expect(call).rejects.toThrow('Out of memory');
  await expect(rpc.call('go', {})).rejects.toThrow('Out of memory');
  // The second call is rejected with the error that ended the line and sends nothing, so only the
  // first request went out.
  expect(sent).toHaveLength(1);
});
