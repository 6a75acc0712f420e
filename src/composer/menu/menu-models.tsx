/*
 * Mounts the list of models, either because its panel is chosen or ahead of time, once a round of
 * the menu has lasted a while without a panel. MenuModels only decides whether to mount; Models
 * fetches the list, then hands it with two steady callbacks to ModelPanel inside a PanelFace.
 */
import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { AUTO_KEY, chooseModel, type ModelChoice } from '@/models/model-choice';
import { toggleFavorite } from '@/models/model-favorites';
import { useChooseMode } from '@/models/model-mode';
import { useModelList } from '@/models/use-model-list';

import { PanelFace } from './faces';
import { ModelPanel } from './model-panel';
import type { MenuSearch } from './use-menu-search';
import type { MenuState } from './use-menu-state';

interface Props {
  open: boolean;
  choice: ModelChoice;
  menu: Pick<MenuState, 'motion' | 'panel' | 'panelUp' | 'round'>;
  search: Pick<MenuSearch, 'query' | 'deferredQuery' | 'endSearch'>;
}

/** The menu has come to rest by then. The list gets ready before somebody asks for it. */
const READY_AFTER_MS = 450;

export function MenuModels(props: Props) {
  const { panel, panelUp, round } = props.menu;
  const [readyRound, setReadyRound] = useState<number | null>(null);
  // A new round starts the wait again, and the cleanup stops the old timer from marking a round
  // that is over.
  useEffect(() => {
    const timer = setTimeout(() => setReadyRound(round), READY_AFTER_MS);
    return () => clearTimeout(timer);
  }, [round]);
  // Comparing rounds makes a new one start out unready, with no state to reset.
  const isAhead = !panelUp && readyRound === round;
  return panel === 'model' || (isAhead && panel === null) ? <Models {...props} /> : null;
}

function Models({ open, choice, menu, search }: Props) {
  const { panel, panelUp, motion } = menu;
  const isChosen = panel === 'model';
  const isUp = open && panelUp && isChosen;
  // Mounted ahead, the list is not filtered.
  const query = isChosen ? search.deferredQuery : '';
  const list = useModelList(choice, true, query);

  const client = useConvex();
  const chooseMode = useChooseMode();
  const pick = useSteadyCallback((key: string) => {
    // Picking Auto when the choice isn't custom changes nothing and just ends the search.
    if (key !== AUTO_KEY && !choice.custom) void chooseMode('custom');
    if (key !== AUTO_KEY || choice.custom) chooseModel(key);
    search.endSearch();
  });
  const togglePin = useSteadyCallback((key: string) => void toggleFavorite(client, key));

  return (
    <PanelFace motion={motion} isReachable={isUp} held={!open}>
      <ModelPanel list={list} up={isUp} query={query} onPick={pick} onTogglePin={togglePin} />
    </PanelFace>
  );
}
