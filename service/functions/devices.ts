import { query } from '../backend/functions';
import { COMPUTERS } from '../chat/computers';

export const list = query({}, () => ({ devices: COMPUTERS }));
