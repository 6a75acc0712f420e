import type { Reply } from '../chat/reply';

export const question: Reply = {
  about: 'A reply that asks you something',
  title: 'Planning a dinner',
  thought: 'I can’t plan a dinner without knowing who eats what. I’ll ask.',
  parts: [
    'Gladly. Four short questions first.',
    {
      step: {
        kind: 'question',
        questions: [
          {
            id: 'guests',
            type: 'single',
            header: 'Guests',
            prompt: 'How many will you be?',
            options: [{ label: 'Two' }, { label: 'Four to six' }, { label: 'A crowd', description: 'Everything on one big table' }],
          },
          { id: 'avoid', type: 'multi', header: 'Food', prompt: 'What should I leave out?', options: [{ label: 'Meat' }, { label: 'Fish' }, { label: 'Nuts' }, { label: 'Milk' }] },
          { id: 'wish', type: 'text', header: 'Wishes', prompt: 'Is there anything you would love to eat?', placeholder: 'A dish, or a memory of one' },
          { id: 'kitchen', type: 'attachment', header: 'Kitchen', prompt: 'May I see your kitchen, or what is in the fridge?' },
        ],
      },
      takes: 600,
    },
  ],
};
