import { useDeferredValue, useEffect, useRef, useState } from 'react';
import { Keyboard, type TextInput } from 'react-native';

import { LAYER_BLOCKS_KEYBOARD, type LayerHost } from '@/platform/over-keyboard';
import { useSteadyCallback } from '@/platform/steady-callback';

import { SearchProxy } from './search-proxy';
import type { MenuState } from './use-menu-state';

const PLACEHOLDER = 'Search models';

interface Options {
  open: boolean;
  menu: Pick<MenuState, 'geometry' | 'panelUp' | 'panel' | 'motion'>;
  /** Gives the keyboard back to the composer. */
  onRefocus: () => void;
}

/** The search of the model panel. While it runs, the panel stands above the keyboard. */
export function useMenuSearch({ open, menu: { geometry, panel, panelUp, motion }, onRefocus }: Options) {
  const { moves } = motion;
  const input = useRef<TextInput>(null);
  const [query, setQuery] = useState('');
  const deferredQuery = useDeferredValue(query);
  const [searching, setSearching] = useState(false);
  const isLifted = geometry?.lifted ?? false;

  const turn = (isOn: boolean) => {
    setSearching(isOn);
    if (isOn || open) moves.setSearch(isOn);
    if (isOn || (open && panelUp)) moves.setControls(!isOn);
  };

  const endSearch = () => {
    if (!searching) return;
    if (isLifted) onRefocus();
    else Keyboard.dismiss();
    input.current?.blur();
  };

  // However the panel went down, the keyboard has nothing more to write into.
  const isUp = open && panelUp;
  const endNow = useSteadyCallback(endSearch);
  useEffect(() => {
    if (!isUp) endNow();
  }, [isUp, endNow]);

  if (panel === null && query !== '') setQuery('');

  // It stays where it is while the menu closes.
  const wanted: LayerHost = searching && (isLifted || LAYER_BLOCKS_KEYBOARD) ? 'app' : 'keyboard';
  const [host, setHost] = useState(wanted);
  if (host !== wanted && (open || !geometry)) setHost(wanted);

  return {
    query,
    deferredQuery,
    endSearch,
    host,
    /** To be drawn where fields can have the keyboard. */
    proxy: geometry && (
      <SearchProxy
        ref={input}
        label={PLACEHOLDER}
        value={query}
        onChangeText={setQuery}
        onFocus={() => turn(true)}
        onBlur={() => turn(false)}
        onSubmit={endSearch}
      />
    ),
    field: {
      value: query,
      focused: searching,
      onPress() {
        // Android's back button closes the keyboard and leaves the focus: only a new one brings the keyboard back.
        if (input.current?.isFocused()) input.current.blur();
        input.current?.focus();
      },
      onClear: () => setQuery(''),
      placeholder: PLACEHOLDER,
    },
  };
}

export type MenuSearch = ReturnType<typeof useMenuSearch>;
