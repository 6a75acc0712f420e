import { newId } from './tables';

type StoredFile = { account: string; type: string; bytes: Buffer };

/** The files that one account has stored, with addresses that the asking client can reach. */
export type AccountFiles = {
  url: (storageId: string) => string;
  has: (storageId: string) => boolean;
  /** An address that takes one file by POST and answers its storage id. */
  uploadUrl: () => string;
  store: (type: string, bytes: Buffer) => string;
  /** The same for a file that is made when somebody first wants it. */
  storeUnmade: (type: string, make: () => Buffer) => string;
  read: (storageId: string) => { type: string; bytes: Buffer } | undefined;
  remove: (storageId: string) => void;
};

export class Files {
  private readonly stored = new Map<string, StoredFile>();
  private readonly tickets = new Map<string, string>();

  of(account: string, origin: string): AccountFiles {
    return {
      url: (storageId) => `${origin}/api/storage/${storageId}`,
      has: (storageId) => this.stored.get(storageId)?.account === account,
      uploadUrl: () => {
        const ticket = newId();
        this.tickets.set(ticket, account);
        return `${origin}/api/storage/upload?token=${ticket}`;
      },
      store: (type, bytes) => this.add({ account, type, bytes }),
      storeUnmade: (type, make) => {
        let made: Buffer | undefined;
        return this.add({
          account,
          type,
          get bytes() {
            return (made ??= make());
          },
        });
      },
      read: (storageId) => (this.stored.get(storageId)?.account === account ? this.stored.get(storageId) : undefined),
      remove: (storageId) => {
        if (this.stored.get(storageId)?.account === account) this.stored.delete(storageId);
      },
    };
  }

  get(storageId: string): StoredFile | undefined {
    return this.stored.get(storageId);
  }

  /** Takes an upload ticket, which is good once, and gives the account that it was made for. */
  redeem(ticket: string): string | undefined {
    const account = this.tickets.get(ticket);
    this.tickets.delete(ticket);
    return account;
  }

  add(file: StoredFile): string {
    const id = newId();
    this.stored.set(id, file);
    return id;
  }

  hold(words: string, account: string): boolean {
    return [...this.stored.values()].some((file) => file.account === account && file.bytes.includes(words));
  }

  forget(account?: string): void {
    for (const [id, file] of this.stored) if (account === undefined || file.account === account) this.stored.delete(id);
  }
}
