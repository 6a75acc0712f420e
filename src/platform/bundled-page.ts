import { Asset } from 'expo-asset';
import { File } from 'expo-file-system';

/** The text of a page that is shipped with the app. Takes what `require` gives for its file. */
export async function readBundledPage(page: number): Promise<string> {
  const { localUri } = await Asset.fromModule(page).downloadAsync();
  if (!localUri) throw new Error('The page is not on the phone.');
  return new File(localUri).text();
}
