import { useEffect, useState } from 'react';

import { readBundledPage } from '@/platform/bundled-page';
import { pageAddress } from '@/platform/page-address';

let page: Promise<string> | null = null;

async function readPage(): Promise<string> {
  const { editorFile } = await import('./editor-file');
  return pageAddress(await readBundledPage(editorFile));
}

/** Reads the page ahead, so that it is there once its sheet has come in. */
export function prepareEditor(): Promise<string> {
  page ??= readPage();
  page.catch(() => {
    page = null;
  });
  return page;
}

/** The address of the editor's page, once that has been read. */
export function useEditorAddress(onFailed: () => void): string | null {
  const [address, setAddress] = useState<string | null>(null);
  const [fail] = useState(() => onFailed);
  useEffect(() => {
    let isWanted = true;
    prepareEditor().then(
      (uri) => isWanted && setAddress(uri),
      () => isWanted && fail(),
    );
    return () => {
      isWanted = false;
    };
  }, [fail]);
  return address;
}
