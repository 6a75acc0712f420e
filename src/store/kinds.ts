import IconPlug from '@tabler/icons-react-native/IconPlug';
import IconSchool from '@tabler/icons-react-native/IconSchool';
import IconServer from '@tabler/icons-react-native/IconServer';

import type { IconPair } from '@/foundation/icon';

/** What can be installed, and what a person can add of their own. */
export type StoreKind = 'app' | 'skill' | 'custom-skill' | 'server';

export const KIND_LABELS: Readonly<Record<StoreKind, string>> = {
  app: 'App',
  skill: 'Skill',
  'custom-skill': 'Your skill',
  server: 'MCP server',
};

const SKILL: IconPair = { sf: 'graduationcap', fallback: IconSchool };

export const KIND_SYMBOLS: Readonly<Record<StoreKind, IconPair>> = {
  app: { sf: 'powerplug', fallback: IconPlug },
  skill: SKILL,
  'custom-skill': SKILL,
  server: { sf: 'server.rack', fallback: IconServer },
};
