import IconPlug from '@tabler/icons-react-native/IconPlug';
import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import type { StoreEntry } from './entries';
import { KIND_SYMBOLS } from './kinds';

interface LogoTileProps {
  logoUrl: string | null | undefined;
  size: number;
  radius: number;
  /** Around a logo that doesn't fill its tile. */
  room: number;
  ground: string;
  outlined?: boolean;
  /** Stands for a logo that is missing or can't be loaded. */
  symbol: IconPair & { size: number };
}

/** Logos that the service keeps are made for a whole tile. */
const FILLS = '/api/storage/';

function LogoTile({ logoUrl, size, radius, room, ground, outlined = false, symbol }: LogoTileProps) {
  const { border } = useColors();
  const [broken, setBroken] = useState<string | null>(null);
  const shown = logoUrl && logoUrl !== broken ? logoUrl : null;
  const fills = shown?.includes(FILLS) ?? true;
  const box = { width: size, height: size, borderRadius: radius, padding: fills ? 0 : room };
  const line = outlined && shown && { borderWidth: StyleSheet.hairlineWidth, borderColor: border };
  return (
    <View aria-hidden style={[styles.tile, box, line, { backgroundColor: fills ? ground : '#ffffff' }]}>
      {shown ? (
        <Image
          source={shown}
          accessibilityLabel=""
          contentFit={fills ? 'cover' : 'contain'}
          cachePolicy="memory-disk"
          transition={0}
          onError={() => setBroken(shown)}
          style={styles.picture}
        />
      ) : (
        <Icon {...symbol} ink="foregroundMuted" />
      )}
    </View>
  );
}

const PLUG = { sf: 'powerplug.fill', fallback: IconPlug, size: 20 } as const;

/** The logo of an app that a reply suggests. */
export const AppLogo = ({ logoUrl }: { logoUrl: string | null | undefined }) => (
  <LogoTile logoUrl={logoUrl} size={40} radius={10} room={8} ground={useColors().hover} symbol={PLUG} />
);

/** The logo of an entry on the store's pages. */
export const StoreLogo = ({ entry: { kind, logoUrl }, size }: { entry: StoreEntry; size: number }) => (
  <LogoTile
    logoUrl={logoUrl}
    size={size}
    radius={0.225 * size}
    room={Math.round(0.19 * size)}
    ground={useColors().secondary}
    outlined
    symbol={{ ...KIND_SYMBOLS[kind], size: Math.round(0.46 * size) }}
  />
);

const styles = StyleSheet.create({
  tile: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden', borderCurve: 'continuous' },
  picture: { width: '100%', height: '100%' },
});
