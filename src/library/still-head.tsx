import { useContext, useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { PageViewContext } from '@/kit/on-appear';
import { frame } from '@/kit/modifiers';
import { VStack } from '@/kit/stacks';
import { windowRectNow } from '@/platform/view-rects';

const WIDE = [frame({ maxWidth: Infinity, alignment: 'leading' })];

/**
 * What stands above a list. It keeps its height for as long as it is out of sight, so that the list stays where somebody
 * reads it while uploads and folders come and go up here.
 */
export function StillHead({ children }: { children: ReactNode }) {
  const page = useContext(PageViewContext);
  const view = useRef<View>(null);
  const [held, setHeld] = useState<number | null>(null);
  useEffect(
    () =>
      page?.follow(() => {
        const rect = view.current && windowRectNow(view.current);
        const span = page.span();
        if (!rect || !span) return;
        const isAway = rect.y + rect.height < span.top;
        setHeld((height) => (isAway ? (height ?? rect.height) : null));
      }),
    [page],
  );
  return (
    <View ref={view} collapsable={false} style={[styles.head, held !== null && { height: held, overflow: 'hidden' }]}>
      <VStack alignment="leading" spacing={0} modifiers={WIDE}>
        {children}
      </VStack>
    </View>
  );
}

const styles = StyleSheet.create({ head: { alignSelf: 'stretch' } });
