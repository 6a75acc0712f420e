import type { Reply } from '../chat/reply';

const TABLE = 'from,to,km\nLisbon,Santarém,85\nSantarém,Coimbra,125\nCoimbra,Porto,170\n';

export const spreadsheet: Reply = {
  about: 'A reply that hands a file over',
  title: 'The stages as a table',
  parts: [
    'Here is your spreadsheet:\n\n',
    {
      step: { kind: 'presented' },
      takes: 900,
      begins: ({ files }) => {
        const bytes = Buffer.from(TABLE);
        const url = files.url(files.store('text/csv', bytes));
        return { files: [{ name: 'stages.csv', path: '/mnt/data/stages.csv', type: 'text/csv', size: bytes.length, url }] };
      },
    },
  ],
};
