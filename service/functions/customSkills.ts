import { query } from '../backend/functions';
import { OWN_SKILLS } from '../chat/installed';

export const listNames = query({}, () => OWN_SKILLS.map(({ id, name, description }) => ({ id, name, description })));
