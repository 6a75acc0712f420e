import { query } from '../backend/functions';
import { INSTALLED_SKILLS } from '../chat/installed';

export const listInstalled = query({}, () => INSTALLED_SKILLS);
