import { useFocusEffect } from 'expo-router';
import { isValidElement, useCallback, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { LayoutAnimationConfig } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/foundation/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { onBackButton } from '@/platform/back-button';
import { ReachableView } from '@/platform/reachable-view';

import { elementsOf, flatten } from './children';
import { dropFocus } from './drop-focus';
import { EnvProvider } from './environment';
import type { Modifiers } from './modifiers';
import { NavigationContext } from './navigation';
import { PageBar } from './page-bar';
import { createPageChrome, PageChromeContext } from './page-chrome';
import { PAGE_IN, PAGE_OUT } from './page-motion';
import { SlotProvider } from './place';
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
    if (path.length === 0) return false;
    pop();
    return true;
  });
  useFocusEffect(useCallback(() => onBackButton(back), [back]));

  const destinations = new Map(
    elementsOf(children, NavigationDestination).map(({ props }) => [props.value, props.children] as const),
  );
  const root = flatten(children).filter((child) => !isValidElement(child) || child.type !== NavigationDestination);
  const pages = [
    { key: 'root', content: root as ReactNode },
    ...path.map((value, index) => ({ key: `${index}:${value}`, content: destinations.get(value) })),
  ];

  return (
    <EnvProvider changes={env}>
      <NavigationContext value={navigation}>
        <View style={styles.stack}>
          <LayoutAnimationConfig skipEntering>
            {pages.map(({ key, content }, depth) => (
              <Page key={key} isRoot={depth === 0} isTop={depth === pages.length - 1} onBack={pop}>
                {content}
              </Page>
            ))}
          </LayoutAnimationConfig>
        </View>
      </NavigationContext>
    </EnvProvider>
  );
}

interface PageProps {
  isRoot: boolean;
  isTop: boolean;
  onBack: () => void;
  children?: ReactNode;
}

function Page({ isRoot, isTop, onBack, children }: PageProps) {
  const { sheet } = useColors();
  const isReduced = useReducedMotion();
  const [chrome] = useState(createPageChrome);

  // Whoever changes the path, what is covered is no longer written in. A field of the new page takes the focus after this.
  const wasTop = useRef(isTop);
  useLayoutEffect(() => {
    if (wasTop.current && !isTop) dropFocus();
    wasTop.current = isTop;
  }, [isTop]);

  return (
    <Animated.View
      entering={isReduced ? undefined : PAGE_IN}
      exiting={isReduced ? undefined : PAGE_OUT}
      style={[StyleSheet.absoluteFill, { backgroundColor: sheet }]}
    >
      <ReachableView isReachable={isTop} style={styles.page}>
        <PageChromeContext value={chrome}>
          <PageBar chrome={chrome} onBack={isRoot ? undefined : onBack} />
          <View style={styles.body}>
            <SlotProvider slot="none">{children}</SlotProvider>
          </View>
        </PageChromeContext>
      </ReachableView>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  stack: { flex: 1, alignSelf: 'stretch', overflow: 'hidden' },
  page: { flex: 1 },
  body: { flex: 1 },
});
