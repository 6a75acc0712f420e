import { createStore } from '@/foundation/store';
import type { LibraryPhoto, PhotoLibrary } from '@/platform/photo-library';

/** "refused" also where the person can't be asked again. */
type LibraryAccess = 'asking' | 'allowed' | 'refused' | 'failed';

interface LibraryView {
  access: LibraryAccess;
  /** The newest first. */
  photos: readonly LibraryPhoto[];
  /** Until the library was opened; later pages don't count. */
  loading: boolean;
}

const PAGE = 60;
/** What the photo library is asked for. */
const LIBRARY_MEDIA_TYPES = ['image', 'video'] as const;

/** Reads the photo library page by page and keeps up with its changes. No two reads run at once. */
export function createLibraryReader(library: PhotoLibrary) {
  const view = createStore<LibraryView>({ access: 'asking', photos: [], loading: true });
  /** Tells apart the times that the photos were shown. */
  let life = 0;
  let isClosed = false;
  let isBusy = false;
  let isStale = false;
  let isExhausted = false;

  const show = (fields: Partial<LibraryView>) => {
    if (!isClosed) view.set((now) => ({ ...now, ...fields }));
  };

  /** Reads as many photos again as are there already. */
  async function refresh(): Promise<void> {
    if (isBusy) {
      isStale = true;
      return;
    }
    isBusy = true;
    try {
      do {
        isStale = false;
        const wanted = Math.max(PAGE, view.get().photos.length);
        const photos = await library.page(LIBRARY_MEDIA_TYPES, 0, wanted);
        if (isClosed) return;
        isExhausted = photos.length < wanted;
        show({ photos });
      } while (isStale);
    } finally {
      isBusy = false;
    }
  }

  async function more(): Promise<void> {
    const { photos } = view.get();
    if (isBusy || isExhausted || photos.length === 0) return;
    isBusy = true;
    try {
      const page = await library.page(LIBRARY_MEDIA_TYPES, photos.length, PAGE);
      if (isClosed) return;
      isExhausted = page.length < PAGE;
      const known = new Set(photos.map(({ id }) => id));
      if (page.length > 0) show({ photos: [...photos, ...page.filter(({ id }) => !known.has(id))] });
    } catch (error) {
      console.warn('Couldn’t read more photos.', error);
    } finally {
      isBusy = false;
    }
    if (isStale && !isClosed) await refresh().catch(() => {});
  }

  async function open(mine: number): Promise<() => void> {
    let permission = await library.permission();
    if (!permission.granted && permission.canAskAgain) permission = await library.askPermission();
    if (mine !== life) return () => {};
    if (!permission.granted) {
      show({ access: 'refused' });
      return () => {};
    }
    show({ access: 'allowed' });
    await refresh();
    if (isClosed) return () => {};
    return library.onChange(() => {
      refresh().catch((error: unknown) => console.warn('Couldn’t refresh the photos.', error));
    });
  }

  return {
    view: view as Pick<typeof view, 'get' | 'subscribe'>,
    more: () => void more(),
    /** Ends with what this gives. */
    start(): () => void {
      isClosed = false;
      life += 1;
      const mine = life;
      const following = open(mine)
        .catch((error: unknown) => {
          console.warn('Couldn’t read the photo library.', error);
          if (mine === life) show({ access: 'failed' });
          return () => {};
        })
        .finally(() => {
          if (mine === life) show({ loading: false });
        });
      return () => {
        isClosed = true;
        life += 1;
        void following.then((unfollow) => unfollow());
      };
    },
  };
}
