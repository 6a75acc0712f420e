/*
 * Carries the app's requests to the host and brings back what arrives. Starting a request hands
 * the host a listener, which fills in the head of the response and settles the start, then gathers
 * chunks until the end. The app takes the body either whole, after the end, or as a stream of
 * events, and the state of the response decides where each chunk goes.
 */
import type { Behaviour } from './expo';
import { SharedObject } from './shared-object';
import type { Host, HttpListener } from './types';

interface Init {
  method: string;
  headers: [string, string][];
}

function joined(chunks: Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(chunks.reduce((length, chunk) => length + chunk.length, 0));
  let end = 0;
  for (const chunk of chunks) {
    whole.set(chunk, end);
    end += chunk.length;
  }
  return whole;
}

/** What an answer brings waits here until it is asked for, whole or as a stream. */
class NativeResponse extends SharedObject {
  #state: 'begun' | 'streaming' | 'ended' = 'begun';
  #waiting: Uint8Array[] = [];
  #error: string | undefined;
  #onEnd: (() => void)[] = [];
  #head = { status: -1, headers: [] as [string, string][], statusText: '', url: '' };

  get status() {
    return this.#head.status;
  }
  get statusText() {
    return this.#head.statusText;
  }
  get url() {
    return this.#head.url;
  }
  get _rawHeaders() {
    return this.#head.headers;
  }
  get bodyUsed() {
    return false;
  }
  get redirected() {
    return false;
  }

  /**
   * What has waited is handed over once, since `splice(0)` empties the list. After the end it is
   * the return value and no event follows. Before that it goes out as the first event, even when
   * empty, and null says that more comes by events.
   */
  async startStreaming() {
    const data = joined(this.#waiting.splice(0));
    if (this.#state === 'ended') return data;
    this.#state = 'streaming';
    this.emit('didReceiveResponseData', data);
    return null;
  }
  /** Apart from the functions that the app's own response overrides. */
  async #whole() {
    // Each reader waits for the end here, and the error is looked at only afterwards, so a failure
    // halfway rejects too.
    if (this.#state !== 'ended') await new Promise<void>((end) => this.#onEnd.push(end));
    if (this.#error) throw new Error(this.#error);
    return joined(this.#waiting.splice(0));
  }
  async arrayBuffer() {
    // `joined` makes an array of exactly the needed length, so its buffer has no bytes to spare.
    return (await this.#whole()).buffer;
  }
  async text() {
    return new TextDecoder().decode(await this.#whole());
  }

  /** Follows the request, and tells when its answer begins or that none comes. */
  static listener(response: NativeResponse, url: string, begun: (error?: string) => void): HttpListener {
    return {
      response(status, headers, statusText) {
        response.#head = { status, headers: Array.from(headers, ([name, value]) => [name, value]), statusText, url };
        begun();
      },
      data(bytes) {
        // The response keeps its own copy, so later changes to the host's bytes don't reach it.
        const own = Uint8Array.from(bytes);
        if (response.#state === 'streaming') response.emit('didReceiveResponseData', own);
        else response.#waiting.push(own);
      },
      end(error) {
        // Has to be read before the state changes, as only a streaming response tells its end by
        // an event.
        const wasStreaming = response.#state === 'streaming';
        response.#state = 'ended';
        response.#error = error;
        // Rejects a start that still waits. If the head has come already, the promise is settled
        // and this does nothing.
        if (error) begun(error);
        if (wasStreaming) response.emit(error ? 'didFailWithError' : 'didComplete', error);
        response.#onEnd.forEach((tell) => tell());
        response.emit('readyForJSFinalization');
      },
    };
  }
}

export function expoFetch(host: Host): Behaviour {
  class NativeRequest extends SharedObject {
    #response: NativeResponse;
    #cancel = () => {};
    constructor(response: NativeResponse) {
      super();
      this.#response = response;
    }
    start(url: string, { method, headers }: Init, body: Uint8Array | null) {
      return new Promise<void>((resolve, reject) => {
        const begun = (error?: string) => (error ? reject(new Error(error)) : resolve());
        this.#cancel = host.request({ url, method, headers, body: body ?? undefined }, NativeResponse.listener(this.#response, url, begun));
      });
    }
    cancel() {
      this.#cancel();
    }
  }
  return { classes: { NativeRequest, NativeResponse } };
}
