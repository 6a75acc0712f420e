import { DATA_REQUEST } from '../protocol';
import { tell, type Message } from './parent-page';

const waiting = new Map<unknown, (result: unknown) => void>();
let requests = 0;

/** Asks the page around the frame for what a data source holds. Gives `{ ok: false, error }` where that can't be read. */
export function readData(source: string): Promise<unknown> {
  const requestId = ++requests;
  tell({ type: DATA_REQUEST, requestId, source });
  return new Promise((resolve) => waiting.set(requestId, resolve));
}

export function takeResult({ requestId, result }: Message) {
  waiting.get(requestId)?.(result);
  waiting.delete(requestId);
}
