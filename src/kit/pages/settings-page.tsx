/*
 * Lays out a sheet page as a form with a title, the sheet's colour in place of the form's own
 * ground, and a soft top edge.
 */
import type { ReactNode } from 'react';

import { useColors } from '@/foundation/theme/theme';

import { Form } from '../form';
import {
  background,
  navigationBarTitleDisplayMode,
  navigationTitle,
  scrollContentBackground,
  scrollDismissesKeyboard,
  type Modifiers,
} from '../modifiers';
import { PageLateWords } from '../rows/page-late-words';
import { SOFT_SCROLL_EDGE } from './soft-edge';

interface SettingsPageProps {
  title: string;
  large?: boolean;
  /**
   * Placed after the page's own. In `parseModifiers` a later `navigationTitle`, for one, replaces
   * the earlier.
   */
  modifiers?: Modifiers;
  /**
   * Without them the page is a bare titled frame, as `NativeStack` shows before a page is opened.
   */
  children?: ReactNode;
}

/** A page of forms in a sheet. */
export function SettingsPage({ title, large = false, modifiers = [], children }: SettingsPageProps) {
  const { sheet } = useColors();
  return (
    <Form
      modifiers={[
        navigationTitle(title),
        navigationBarTitleDisplayMode(large ? 'large' : 'inline'),
        scrollContentBackground('hidden'),
        background(sheet),
        scrollDismissesKeyboard('interactively'),
        SOFT_SCROLL_EDGE,
        ...modifiers,
      ]}
    >
      <PageLateWords>{children}</PageLateWords>
    </Form>
  );
}
