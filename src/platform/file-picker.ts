import { getDocumentAsync } from 'expo-document-picker';

/** What the system does not tell is null. */
interface ChosenFile {
  uri: string;
  name: string;
  size: number | null;
  type: string | null;
}

/** Opens the system's picker for files of any kind and copies them into the cache. Null when nothing was picked. */
export async function pickAnyFiles(): Promise<ChosenFile[] | null> {
  const { assets } = await getDocumentAsync({ type: '*/*', multiple: true, copyToCacheDirectory: true });
  return assets && assets.map(({ uri, name, size, mimeType }) => ({ uri, name, size: size ?? null, type: mimeType ?? null }));
}
