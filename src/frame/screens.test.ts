import fs from 'node:fs';
import path from 'node:path';
import { expect, it, vi } from 'vitest';

import { SCREENS } from '@/app-state/screens';

vi.mock('expo-router', () => ({ router: {} }));

const routes = path.join(__dirname, '../routes/(app)');

const names = fs
  .readdirSync(routes, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx'))
  .map((file) => file.replace(/\.tsx$/, ''))
  .filter((name) => !['_layout', 'index', '+not-found'].includes(name));

it('has a route for every screen, and a screen for every route', () => {
  expect(names.sort()).toEqual(Object.keys(SCREENS).sort());
});
