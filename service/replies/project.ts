import type { Reply } from '../chat/reply';

export const project: Reply = {
  about: 'A reply that suggests to start a project',
  title: 'Plans for the workshop',
  parts: [
    'A workshop each month is more than one chat can hold: the tables, the people, the tools.\n\n',
    {
      step: { kind: 'projectSuggestion', call: 'workshop', name: 'Open workshop', description: 'Keeps the plans, lists and letters of all Saturdays together' },
      takes: 500,
    },
    'Or we simply go on here.',
  ],
};
