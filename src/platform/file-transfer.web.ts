import type { sendFile as phone, TransferAnswer } from './file-transfer';

/** `fetch` doesn't tell how much was sent. */
export const sendFile = (async ({ url, uri, type, onProgress, signal }) => {
  const body = await (await fetch(uri)).blob();
  return new Promise<TransferAnswer>((resolve, reject) => {
    const request = new XMLHttpRequest();
    const callOff = () => request.abort();
    request.open('POST', url);
    request.setRequestHeader('Content-Type', type);
    if (onProgress) request.upload.onprogress = ({ loaded, total }) => onProgress(loaded, total);
    request.onload = () => resolve({ status: request.status, body: request.responseText });
    request.onerror = () => reject(new Error('The network failed.'));
    request.onabort = () => reject(new Error('Called off.'));
    request.onloadend = () => signal?.removeEventListener('abort', callOff);
    if (signal?.aborted) return reject(new Error('Called off.'));
    signal?.addEventListener('abort', callOff);
    // The blob's own type would win over the header in some browsers.
    request.send(body.slice(0, body.size, type));
  });
}) satisfies typeof phone;
