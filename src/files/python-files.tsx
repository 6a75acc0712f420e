import { StyleSheet, View } from 'react-native';

import { fileKind } from '@/foundation/file-kinds/describe-file';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { AudioFileView } from '@/media/players/audio-file-view';
import { VideoFileView } from '@/media/players/video-file-view';

import { SandboxFileCard, type SandboxFile } from './sandbox-file-card';

/** The files that the assistant's code has made, or that a reply hands over. */
export const PythonFiles = ({ files }: { files: readonly SandboxFile[] }) => (
  <View style={styles.files}>
    {files.map((file, index) => (
      <MadeFile key={`${file.url}:${index}`} file={file} />
    ))}
  </View>
);

function MadeFile({ file }: { file: SandboxFile }) {
  const { name, size, url } = file;
  const kind = fileKind(file);
  const media = { url, source: url, title: name };
  if (kind === 'audio') return <AudioFileView media={{ ...media, name, host: formatSize(size) }} />;
  if (kind !== 'video') return <SandboxFileCard file={file} />;
  return <VideoFileView media={{ ...media, loops: false }} name={name} site={`Video · ${formatSize(size)}`} />;
}

const styles = StyleSheet.create({ files: { gap: 8 } });
