import { it } from 'vitest';

import { PAGES } from '../../src/settings/pages';
import { openSignedIn } from './app';

const { press, type, until, named, rest } = await openSignedIn();

type Step = string | RegExp | { field: string; text: string };

const BOBBIN_KEY: Step[] = [{ field: 'Bobbin key', text: 'sesame' }];

/** What is pressed one after another on the way from the first page of settings to each of the others. */
const WAYS: Record<string, Step[]> = {
  account: ['Profile'],
  'account/emails': ['Profile', 'Email'],
  'account/password': ['Profile', 'Password'],
  'account/two-step': ['Profile', 'Two-step verification'],
  'account/connections': ['Profile', 'Connected accounts'],
  'account/devices': ['Profile', 'Devices'],
  billing: ['Billing'],
  'billing/plans': ['Billing', 'Change plan'],
  'extra-usage': ['Extra usage'],
  usage: ['Usage'],
  'usage/request': ['Usage', 'Ember Mini'],
  code: ['Code'],
  devices: ['Devices'],
  'devices/computer': ['Devices', 'Studio Mac'],
  general: ['General'],
  integrations: ['Integrations'],
  'integrations/server/new': ['Integrations', 'Add', 'MCP server'],
  'integrations/server': ['Integrations', 'Workshop'],
  'integrations/skill/new': ['Integrations', 'Add', 'Skill'],
  'integrations/skill': ['Integrations', 'Haiku'],
  store: ['Integrations', 'Integration store'],
  'store/listing': ['Integrations', 'Integration store', /^Beacon Mail, /],
  'store/keys': ['Integrations', 'Integration store', 'Get Anvil CI'],
  'store/another-keys': ['Integrations', 'Integration store', 'Get Bobbin', ...BOBBIN_KEY, 'Install', 'Back', 'Add account'],
  memory: ['Memory'],
  'memory/add': ['Memory', 'Add memory'],
  'memory/edit': ['Memory', 'Is allergic to shellfish'],
  'memory/sources': ['Memory', 'Chats used for memory'],
  models: ['Models'],
  'models/pinned': ['Models', 'Show in model picker'],
  'models/subscription': ['Models', 'Heron Plus'],
  personalization: ['Personalization'],
};

await press('Open sidebar');
await press('Settings');

/** Only the store that is opened by itself leads there. */
const OUTSIDE = 'store/installed';

it.each(Object.keys(PAGES).filter((page) => page !== OUTSIDE))('shows the page "%s"', async (page) => {
  const way = WAYS[page];
  if (!way) throw new Error(`Say in WAYS how to get to ${page}.`);
  for (const step of way) await (typeof step === 'object' && 'field' in step ? type(step.field, step.text) : press(step));
  await rest();
  for (let back = named('Back'); back; back = named('Back')) {
    await press('Back');
    await until('the page to go', () => named('Back') !== back);
  }
});
