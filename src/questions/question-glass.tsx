import { StyleSheet } from 'react-native';

import { GlassSurface } from '@/controls/glass-surface';

/** The layer of glass under a question that is being asked. */
export const QuestionGlass = ({ radius }: { radius: number }) => (
  <GlassSurface radius={radius} style={StyleSheet.absoluteFill} />
);
