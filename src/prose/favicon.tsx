/*
 * Draws a site's round icon, or the first letter of its host when no icon can be shown, and a row
 * of such icons that overlap. An address is first reduced to its host, which picks the image,
 * supplies the letter and marks a failed load. The row gets its hosts from `hostsOf` and hands
 * each to the single icon, so both fall back in the same way.
 */
import { Image } from 'expo-image';
import { useContext, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { faviconOrigin } from '@/foundation/build-settings';
import { createThemedStyles } from '@/foundation/theme/theme';
import { FetchesContext } from '@/media/fetches';
import { tellsNoDirection } from '@/platform/layout-direction';

import { hostOf, hostsOf } from './sources';

interface FaviconProps {
  /** An address, or a host alone. */
  url: string;
  size?: number;
}

/** The round icon of a site; its first letter where there is none. */
export function Favicon({ url, size = 16 }: FaviconProps) {
  const styles = useStyles();
  const host = hostOf(url);
  // Holds the host that failed, not a flag: when the same component is given another site, the new
  // host no longer matches and its icon is tried.
  const [failedHost, setFailedHost] = useState<string | null>(null);
  // A blank disc mounts no `Image`, so nothing is requested. Without a host the letter is empty
  // too, and the bare disc remains.
  const isBlank = !useContext(FetchesContext) || !host || !faviconOrigin || host === failedHost;
  return (
    <View aria-hidden {...tellsNoDirection} style={[styles.disc, isBlank && styles.blank, { width: size, height: size, borderRadius: size / 2 }]}>
      {isBlank ? (
        <Text selectable={false} allowFontScaling={false} style={[styles.letter, { fontSize: size * 0.56, lineHeight: size }]}>
          {host.charAt(0).toUpperCase()}
        </Text>
      ) : (
        <Image
          source={{ uri: `${faviconOrigin}/ip3/${encodeURIComponent(host)}.ico` }}
          cachePolicy="memory-disk"
          accessible={false}
          accessibilityLabel=""
          onError={() => setFailedHost(host)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}

interface FaviconStackProps {
  /** Addresses, or hosts alone. */
  urls: readonly string[];
  max?: number;
}

/** The icons of the first few sites, each a little over the one before. */
export function FaviconStack({ urls, max = 4 }: FaviconStackProps) {
  const styles = useStyles();
  // The cut comes after the hosts are read, so `max` counts hosts, not addresses.
  const hosts = hostsOf(urls.map((url) => ({ url }))).slice(0, max);
  return (
    <View aria-hidden style={styles.stack}>
      {hosts.map((host, index) => (
        <View key={host} style={[styles.ring, index > 0 && styles.overlapping]}>
          <Favicon url={host} size={18} />
        </View>
      ))}
    </View>
  );
}

/**
 * A ring of 22 around an icon of 18 leaves an edge of 2 in the background colour, which parts
 * overlapping icons; the row's margin of -2 takes that edge back at both ends.
 */
const useStyles = createThemedStyles((colors) => ({
  disc: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', backgroundColor: '#ffffff' },
  blank: { backgroundColor: colors.secondaryPressed },
  letter: { color: colors.foregroundSoft, fontWeight: '600', textAlign: 'center' },
  stack: { flexDirection: 'row', alignItems: 'center', flexShrink: 0, marginHorizontal: -2 },
  ring: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.background,
  },
  overlapping: { marginLeft: -9 },
}));
