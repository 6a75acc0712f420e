import { StyleSheet, View } from 'react-native';

import { SandboxFileCard, type SandboxFile } from './sandbox-file-card';

/** The files that the assistant's code has made, or that a reply hands over. */
export const PythonFiles = ({ files }: { files: readonly SandboxFile[] }) => (
  <View style={styles.files}>
    {files.map((file, index) => (
      <SandboxFileCard key={`${file.url}:${index}`} file={file} />
    ))}
  </View>
);

const styles = StyleSheet.create({ files: { gap: 8 } });
