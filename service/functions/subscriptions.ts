import { query } from '../backend/functions';

const HERON_PLUS = {
  provider: 'heron',
  name: 'Heron Plus',
  tool: 'Heron Code',
  maker: 'Heron',
  state: 'ready',
  plan: 'Plus',
  models: [
    { id: 'wade-3', name: 'Wade 3', images: true, efforts: ['low', 'medium', 'high'] },
    { id: 'wade-3-swift', name: 'Wade 3 Swift', images: true, efforts: [] },
  ],
};

export const list = query({}, () => ({ offered: true, list: [HERON_PLUS] }));
