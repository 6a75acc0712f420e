import type { LocalFile } from './local-file';

const blobOf = async (address: string) => (await fetch(address)).blob();

/** Addresses that were given up. */
const gone = new Set<string>();

/**
 * A page has no access to the machine's files, only to the ones that the person gave it. Those have "blob:" addresses,
 * and are let go of by giving the address up.
 */
export const localFile = {
  exists: (address) => address.startsWith('blob:') && !gone.has(address),
  size: async (address) => (await blobOf(address)).size,
  bytes: async (address) => new Uint8Array(await (await blobOf(address)).arrayBuffer()),
  write: (_, content, type) => URL.createObjectURL(new Blob([content], { type })),
  isCopy: (address) => address.startsWith('blob:'),
  remove(address) {
    gone.add(address);
    URL.revokeObjectURL(address);
  },
} satisfies LocalFile;
