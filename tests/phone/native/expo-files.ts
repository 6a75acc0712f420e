/*
 * Keeps the phone's files in one map from address to content, with null for folders. The classes
 * hold only an address and look it up at each call, so two objects with the same address see the
 * same file. The map and the storage are shared by the module and set by `expoFiles`, which has to
 * run before any file is used and also makes the three base folders.
 */
import type { Behaviour } from './expo';
import { SharedObject } from './shared-object';
import type { Host } from './types';

/** The phone's files, by their addresses. Those of folders end with a slash, and hold nothing. */
let files: Host['storage']['files'];
let storage: Host['storage'];

const folderOf = (uri: string) => uri.replace(/[^/]*\/?$/, '');

function makeFolder(uri: string): void {
  // Ends the climb through the parents. The top itself is never entered in the map.
  if (uri === 'file:///') return;
  makeFolder(folderOf(uri));
  files.set(uri, null);
}

function read(uri: string): string | Uint8Array {
  const content = files.get(uri);
  if (content === undefined || content === null) throw new Error(`File '${uri}' does not exist`);
  return content;
}

function write(uri: string, content: string | Uint8Array): void {
  if (!files.has(folderOf(uri))) throw new Error(`Directory of '${uri}' does not exist`);
  // On a full phone the old content is replaced by nothing before the error is thrown, so a failed
  // write costs what the file held.
  files.set(uri, storage.isFull ? '' : content);
  if (!storage.isFull) return;
  storage.refused += 1;
  throw new Error(`There is no room for '${uri}'`);
}

const textOf = (content: string | Uint8Array) => (typeof content === 'string' ? content : new TextDecoder().decode(content));
const bytesOf = (content: string | Uint8Array) => (typeof content === 'string' ? new TextEncoder().encode(content) : content);

class FileSystemFile extends SharedObject {
  #uri: string;
  constructor(uri: string) {
    super();
    this.#uri = uri;
  }
  get uri() {
    return this.#uri;
  }
  get exists() {
    return files.has(this.#uri);
  }
  get size() {
    // Counts bytes and not characters: 'é' has a size of 2. A missing file has 0.
    return bytesOf(files.get(this.#uri) ?? '').length;
  }
  create({ intermediates = false } = {}) {
    if (intermediates) makeFolder(folderOf(this.#uri));
    write(this.#uri, '');
  }
  write(content: string | Uint8Array) {
    write(this.#uri, content);
  }
  textSync() {
    return textOf(read(this.#uri));
  }
  async text() {
    return textOf(read(this.#uri));
  }
  bytesSync() {
    return bytesOf(read(this.#uri));
  }
  async bytes() {
    return bytesOf(read(this.#uri));
  }
  moveSync(to: FileSystemFile, { overwrite = false } = {}) {
    if (to.exists && !overwrite) throw new Error(`File '${to.uri}' already exists`);
    files.set(to.uri, read(this.#uri));
    files.delete(this.#uri);
    // The object follows its file to the new address. Content is moved within the map without
    // `write`, so a full phone doesn't stop it.
    this.#uri = to.uri;
  }
  delete() {
    // Read only for its error when there is no such file.
    read(this.#uri);
    files.delete(this.#uri);
  }
}

class FileSystemDirectory extends SharedObject {
  #uri: string;
  constructor(uri: string) {
    super();
    this.#uri = uri.replace(/\/*$/, '/');
  }
  get uri() {
    return this.#uri;
  }
  get exists() {
    return files.has(this.#uri);
  }
  create({ intermediates = false, idempotent = false } = {}) {
    if (files.has(this.#uri) && !idempotent) throw new Error(`Directory '${this.#uri}' already exists`);
    // `makeFolder` would make missing parents without asking, so they are checked before.
    if (!intermediates && !files.has(folderOf(this.#uri))) throw new Error(`Directory of '${this.#uri}' does not exist`);
    makeFolder(this.#uri);
  }
  listAsRecords() {
    if (!files.has(this.#uri)) throw new Error(`Directory '${this.#uri}' does not exist`);
    const within = [...files.keys()].filter((uri) => uri !== this.#uri && folderOf(uri) === this.#uri);
    return within.map((uri) => ({ uri, isDirectory: uri.endsWith('/') }));
  }
  delete() {
    for (const uri of files.keys()) if (uri.startsWith(this.#uri)) files.delete(uri);
  }
}

export function expoFiles({ readAsset, storage: ofPhone }: Host): Record<string, Behaviour> {
  storage = ofPhone;
  files = storage.files;
  const places = { documentDirectory: 'file:///documents/', cacheDirectory: 'file:///cache/', bundleDirectory: 'file:///bundle/' };
  Object.values(places).forEach(makeFolder);

  /** Puts a file that came with the app where it can be read. */
  async function downloadAsync(_from: string, hash: string, type: string) {
    const uri = `${places.cacheDirectory}ExponentAsset-${hash}.${type}`;
    // Goes past `write`, so an asset arrives even when the phone is full.
    files.set(uri, readAsset(hash));
    return uri;
  }
  return { FileSystem: { module: places, classes: { FileSystemFile, FileSystemDirectory } }, ExpoAsset: { module: { downloadAsync } } };
}
