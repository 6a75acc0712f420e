import { useFocusEffect } from 'expo-router';
import { isValidElement, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { onBackButton } from '@/platform/back-button';
import { holdTouches } from '@/platform/taps';
import { passKeys } from '@/platform/key-place';
import { ReachableView } from '@/platform/reachable-view';

import { elementsOf, flatten } from './children';
import { dropFocus } from './drop-focus';
import { EnvProvider } from './environment';
import type { Modifiers } from './modifiers';
import { NavigationContext } from './navigation';
import { useOpenPages } from './open-pages';
import { PageBar } from './page-bar';
import { createPageChrome, PageChromeContext } from './page-chrome';
import { SlotProvider } from './place';
import { LEAVING_MS, SlidingPage } from './sliding-page';
import { useParsed } from './use-parsed';

interface NavigationStackProps {
  /** The root page, and a `NavigationDestination` for each value that may be on the path. */
  children?: ReactNode;
  /** The pages over the root, the topmost last. The caller keeps it. */
  path?: readonly string[];
  onPathChange?: (path: string[]) => void;
  modifiers?: Modifiers;
}

/** Says what the page of a value shows. Draws nothing by itself. */
export const NavigationDestination = (_: { value: string; children?: ReactNode }) => null;

const NO_PATH: readonly string[] = [];
const ROOT = 'root';

/** Pages that slide over one another. Those below keep their state. */
export function NavigationStack({ children, path = NO_PATH, onPathChange, modifiers }: NavigationStackProps) {
  const { env } = useParsed(modifiers);

  const push = useSteadyCallback((value: string) => {
    if (value === path.at(-1) || !onPathChange) return;
    dropFocus();
    onPathChange([...path, value]);
  });
  const pop = useSteadyCallback(() => {
    if (path.length === 0 || !onPathChange) return;
    dropFocus();
    onPathChange(path.slice(0, -1));
  });
  const navigation = useMemo(() => ({ push, pop }), [push, pop]);

  const back = useSteadyCallback(() => {
    pop();
    return true;
  });
  const isAtRoot = path.length === 0;
  useFocusEffect(useCallback(() => (isAtRoot ? undefined : onBackButton(back)), [back, isAtRoot]));

  const destinations = new Map(
    elementsOf(children, NavigationDestination).map(({ props }) => [props.value, props.children] as const),
  );
  const root = flatten(children).filter((child) => !isValidElement(child) || child.type !== NavigationDestination);
  const keys = [ROOT, ...path.map((value, index) => `${index}:${value}`)];
  const { pages, forget } = useOpenPages(keys);

  return (
    <EnvProvider changes={env}>
      <NavigationContext value={navigation}>
        <View style={styles.stack}>
          {pages.map(({ id, key, enters, isLeaving }) => (
            <Page
              key={id}
              isRoot={key === ROOT}
              isTop={!isLeaving && key === keys.at(-1)}
              enters={enters}
              isLeaving={isLeaving}
              onBack={back}
              onGone={() => forget(id)}
            >
              {key === ROOT ? root : destinations.get(key.slice(key.indexOf(':') + 1))}
            </Page>
          ))}
        </View>
      </NavigationContext>
    </EnvProvider>
  );
}

interface PageProps {
  isRoot: boolean;
  isTop: boolean;
  enters: boolean;
  isLeaving: boolean;
  onBack: () => void;
  /** It has slid out. */
  onGone: () => void;
  children?: ReactNode;
}

function Page({ isRoot, isTop, enters, isLeaving, onBack, onGone, children }: PageProps) {
  const { sheet } = useColors();
  const [chrome] = useState(createPageChrome);

  // Whoever changes the path, what is covered is no longer written in. A field of the new page takes the focus after this.
  const wasTop = useRef(isTop);
  useLayoutEffect(() => {
    if (wasTop.current && !isTop) dropFocus();
    if (wasTop.current !== isTop) holdTouches(LEAVING_MS);
    wasTop.current = isTop;
  }, [isTop]);

  const page = useRef<View>(null);
  useEffect(() => {
    if (!isRoot) passKeys(page);
  }, [isRoot]);

  const gone = useSteadyCallback(onGone);
  useEffect(() => {
    if (!isLeaving) return;
    const timer = setTimeout(gone, LEAVING_MS);
    return () => clearTimeout(timer);
  }, [gone, isLeaving]);

  return (
    <SlidingPage enters={enters} isLeaving={isLeaving} ground={sheet}>
      <ReachableView isReachable={isTop} style={styles.page}>
        <PageChromeContext value={chrome}>
          <View ref={page} style={styles.page}>
            <PageBar chrome={chrome} onBack={isRoot ? undefined : onBack} />
            <View style={styles.body}>
              <SlotProvider slot="none">{children}</SlotProvider>
            </View>
          </View>
        </PageChromeContext>
      </ReachableView>
    </SlidingPage>
  );
}

const styles = StyleSheet.create({
  stack: { flex: 1, alignSelf: 'stretch', overflow: 'hidden' },
  page: { flex: 1 },
  body: { flex: 1 },
});
