import type { pickAnyFiles as phone } from './file-picker';
import { chooseFiles } from './page/file-chooser';

export const pickAnyFiles = (async () => {
  const files = await chooseFiles({ multiple: true });
  return files && files.map((file) => ({ uri: URL.createObjectURL(file), name: file.name, size: file.size, type: file.type }));
}) satisfies typeof phone;
