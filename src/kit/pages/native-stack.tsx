/*
 * Keeps the path of a sheet as state and draws one destination for each page of it. Pages change
 * the path through the nav in context, and the navigation stack reports its own changes through
 * `follow`. What is drawn comes from `useLingeringPath` and not from `path`, so a page that was
 * just left still has content while it slides out. Routes with a shell title have a destination
 * from the start, filled with an empty titled page until they are opened.
 */
import { useMemo, useState, type ReactNode } from 'react';

import { noteMove } from '@/app-state/place';
import { useColors } from '@/foundation/theme/theme';

import { Button } from '../button';
import { dropFocus } from '../drop-focus';
import { Host } from '../host';
import { tint } from '../modifiers';
import { NavigationDestination, NavigationStack } from '../navigation-stack';
import { Toolbar, ToolbarItem } from '../toolbar';
import { useLingeringPath } from './lingering-path';
import { SettingsNavProvider } from './settings-nav';
import { SettingsPage } from './settings-page';

interface NativeStackProps {
  root: ReactNode;
  renderPage: (route: string) => ReactNode;
  /** The pages that are open at first. */
  initialPath?: readonly string[];
  /** By route, the titles of pages whose frames stand before they are opened. */
  shellTitles?: Readonly<Record<string, string>>;
  onClose: () => void;
}

/**
 * Shared defaults: a literal in the parameter list would be a new object at each render.
 */
const NO_PATH: readonly string[] = [];
const NO_SHELLS = {};

/** The pages of a sheet: a root page, and those that were opened over it. */
export function NativeStack({ root, renderPage, initialPath = NO_PATH, shellTitles = NO_SHELLS, onClose }: NativeStackProps) {
  const { foreground } = useColors();
  const [path, setPath] = useState(initialPath);
  const drawn = useLingeringPath(path);
  // Made once. The moves reach the path only through updaters, so they never work on an old one:
  // pushing `a` and `b` in one go gives both.
  const [moves] = useState(() => {
    const change = (next: (path: readonly string[]) => readonly string[]) => {
      dropFocus();
      noteMove();
      setPath(next);
    };
    return {
      push: (route: string) => change((current) => [...current, route]),
      // On the root page this returns the same array, so the path stays as it is.
      pop: () => change((current) => (current.length === 0 ? current : current.slice(0, -1))),
      // With an empty path there is no top to replace, and the route is simply added.
      replaceTop: (route: string) => change((current) => [...current.slice(0, -1), route]),
    };
  });
  /** The stack also repeats what it was told. */
  const follow = (next: readonly string[]) => {
    // Once a push or pop has rendered, its echo has the length of `path` and isn't noted a second
    // time.
    if (next.length !== path.length) noteMove();
    setPath(next);
  };
  const nav = useMemo(() => ({ ...moves, path, close: onClose }), [moves, path, onClose]);
  const look = useMemo(() => [tint(foreground)], [foreground]);

  return (
    <SettingsNavProvider value={nav}>
      <Host>
        <NavigationStack path={path} onPathChange={follow} modifiers={look}>
          <Toolbar>
            {root}
            <ToolbarItem placement="topBarLeading">
              <Button role="close" label="Close" onPress={onClose} />
            </ToolbarItem>
          </Toolbar>
          {Object.entries(shellTitles).map(([route, title]) => (
            <NavigationDestination key={route} value={route}>
              {drawn.includes(route) ? renderPage(route) : <SettingsPage title={title} />}
            </NavigationDestination>
          ))}
          {drawn
            .filter((route) => !Object.hasOwn(shellTitles, route))
            .map((route) => (
              <NavigationDestination key={route} value={route}>
                {renderPage(route)}
              </NavigationDestination>
            ))}
        </NavigationStack>
      </Host>
    </SettingsNavProvider>
  );
}
