import { query } from '../backend/functions';
import { CLOUD, COMPUTERS } from '../chat/computers';
import { cloudComputers } from './cloud';

export const list = query({}, ({ db }) => {
  const ofCloud = db.find(cloudComputers).map((computer) => ({ ...CLOUD, ...computer }));
  return { devices: [...COMPUTERS, ...ofCloud] };
});
