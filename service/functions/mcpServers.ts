import { query } from '../backend/functions';
import { SERVERS } from '../chat/installed';

export const listServers = query({}, () => SERVERS);
