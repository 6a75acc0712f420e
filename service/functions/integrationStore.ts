import { query } from '../backend/functions';
import { INSTALLED_APPS } from '../chat/installed';

export const listInstalled = query({}, () => INSTALLED_APPS);
