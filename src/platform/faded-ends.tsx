import MaskedView from '@react-native-masked-view/masked-view';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface FadedEndsProps {
  children: ReactNode;
  /** How high the parts are in which the content dissolves, in points. */
  top: number;
  bottom: number;
}

/** Half of the way is nearly all of the fade. */
const INKS = ['rgba(0, 0, 0, 0)', 'rgba(0, 0, 0, 0.22)', 'rgba(0, 0, 0, 1)'] as const;
const PLACES = [0, 0.5, 1] as const;

/** Fills its parent. What it holds fades out at the top and at the bottom, whatever lies behind it. */
export function FadedEnds({ children, top, bottom }: FadedEndsProps) {
  const [out, half, full] = INKS;
  return (
    <MaskedView
      style={styles.fill}
      maskElement={
        <View style={styles.fill}>
          <LinearGradient colors={INKS} locations={PLACES} style={{ height: top }} />
          <View style={styles.full} />
          <LinearGradient colors={[full, half, out]} locations={PLACES} style={{ height: bottom }} />
        </View>
      }
    >
      {children}
    </MaskedView>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, full: { flex: 1, backgroundColor: '#000000' } });
