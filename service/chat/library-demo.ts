import fs from 'node:fs';
import path from 'node:path';

import type { MutationContext } from '../backend/functions';
import { newId } from '../backend/tables';
import { melody } from '../replies/media';
import { readableFiles, typeOf } from '../replies/samples/files';
import { documents, pages } from './artifacts';
import { ensureProjectFolder, libraryFiles, libraryFolders, type LibraryFile } from './library';
import { paintBytes } from './painter';
import { folders, threads } from './rows';

const HOUR = 3600_000;

const PLACES =
  'Harbour,Orchard,Night train,Lighthouse,Old bridge,Market hall,Allotment,Rooftops,Ferry,Beech wood,Salt marsh,Quarry,Tram depot,Chapel,Vineyard,Boat shed,Water tower,Winter garden,Station,Mill,Pier,Canal,Lookout,Meadow,Cellar,Workshop,Library steps,Dunes,Reservoir,Hill road,Sluice,Bandstand,Greenhouse,Swing bridge,Beacon,Ice rink,Footpath,Kitchen window'.split(',');

/** In pixels. One in seven is not known to the library. */
const SHAPES = [
  { width: 960, height: 720 },
  { width: 540, height: 960 },
  { width: 1200, height: 300 },
  { width: 720, height: 720 },
];

const CODE = 'tides.ts,route.py,seedbed.rs,ledger.go,lamp.c,signal.swift,harvest.kt,parcel.java,compass.rb,meter.lua,garden.css,clock.js,timetable.sql,backup.sh'.split(',');
const TABLES = 'seed prices.csv,train times.csv,water readings.csv,guests.csv,spare parts.csv'.split(',');
const NOTES = 'Packing list.md,Bread diary.md,Repairs in spring.md,Words from Lisbon.md,What the choir sings.md,House rules.md'.split(',');
const PAPERS = 'Lease.pdf,Boat insurance.pdf,Bike manual.pdf,Choir programme.pdf'.split(',');
const SOUNDS = 'Slow melody.wav,Evening song.wav,Doorbell.wav'.split(',');
const FILMS = 'The boat sets out.webm,Wind in the reeds.webm'.split(',');
const TEXTS =
  'Letter to the landlord,Plan for the allotment,Speech for Ana,Soup for twelve,Reading list,Rules of the boat,A week without a car,Minutes of the choir,Birthday quiz,How to prune a pear tree,Questions for the vet,Notes on tides,The shortest night,What to ask the bank'.split(',');
const PAGES = 'Tide table,Seed calendar,Train clock,Bread timer,Wedding page,Colours of the hall,Packing game'.split(',');

/** More than what a peek reads. */
const lines = (name: string, line: (at: number) => string, count = 80) => [name, ...Array.from({ length: count }, (_, at) => line(at + 1))].join('\n');

const codeOf = (name: string) =>
  lines(`// ${name}`, (at) => (at % 6 === 0 ? '' : at % 6 === 1 ? `function step${at}(height, hour) {` : at % 6 === 5 ? '}' : `  const level${at} = height * ${at} + hour; // "${name}"`));
const tableOf = (name: string) => lines('day,what,amount', (at) => `${at},${name.replace('.csv', '')} ${at},${(at * 37) % 100}`, 120);
const illustrated = (notes: string, what: string) =>
  notes.replace('## Part 2', `\n![${what}](data:image/png;base64,${paintBytes(what, { width: 240, height: 180 }).toString('base64')})\n\n## Part 2`);
const notesOf = (name: string) =>
  lines(`# ${name.replace(/\.md$/, '')}`, (at) => (at % 4 === 0 ? `## Part ${at / 4}` : at % 4 === 1 ? `- [x] Number **${at}** is done` : `It goes on with *${at}* more, and a [link](https://example.com/${at}).`));

function pdfOf(title: string): string {
  const text = `BT /F1 28 Tf 60 720 Td (${title}) Tj ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, at) => {
    const place = file.length;
    file += `${at + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  return `${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size 6 /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
}

type Made = Omit<LibraryFile, 'id' | 'createdAt'>;

function plainFile({ files }: MutationContext, name: string, content: string | Buffer, type = typeOf(name)): Made {
  const bytes = Buffer.from(content);
  return { name, type, size: bytes.length, storageId: files.store(type, bytes) };
}

const codeFile = (ctx: MutationContext, name: string) => plainFile(ctx, name, codeOf(name), typeOf(name, 'text/plain'));

function picture({ files }: MutationContext, place: string, index: number): Made {
  const shape = SHAPES[index % SHAPES.length] ?? { width: 720, height: 720 };
  const small = { width: 240, height: Math.round((240 * shape.height) / shape.width) };
  const file = { name: `${place}.png`, type: 'image/png', size: shape.width * shape.height, storageId: files.storeUnmade('image/png', () => paintBytes(place, shape)) };
  const thumb = index % 9 === 4 ? {} : index % 11 === 6 ? { thumbFailed: true } : { thumbId: files.storeUnmade('image/png', () => paintBytes(place, small)) };
  return { ...file, ...thumb, ...(index % 7 !== 3 && shape) };
}

/** Gives the demo account 120 things of every kind, folders, and a few links that others have. */
export function fillLibrary(ctx: MutationContext): void {
  const { db, files } = ctx;
  const now = Date.now();
  const project = db.find(folders)[0];
  const shelves = [...['Receipts', 'Garden plans'].map((name) => db.add(libraryFolders, { name }).id), ...(project ? [ensureProjectFolder(db, project.id)] : [])];
  const chats = db.find(threads);

  const boat = fs.readFileSync(path.join(import.meta.dirname, '../replies/media/boat.webm'));
  const made: Made[] = [
    ...PLACES.map((place, index) => picture(ctx, place, index)),
    ...readableFiles().map(([name, content]) => plainFile(ctx, name, content)),
    ...CODE.map((name) => codeFile(ctx, name)),
    ...TABLES.map((name) => plainFile(ctx, name, tableOf(name))),
    ...NOTES.map((name) => plainFile(ctx, name, notesOf(name))),
    ...PAPERS.map((name) => plainFile(ctx, name, pdfOf(name.replace('.pdf', '')))),
    ...SOUNDS.map((name) => ({ name, type: 'audio/wav', size: 320_044, storageId: files.storeUnmade('audio/wav', melody) })),
    ...FILMS.map((name) => plainFile(ctx, name, boat)),
  ];

  /** Mixed, as they would have come in over a few weeks. */
  const about = (index: number, step: number) => {
    const place = (index * step) % 120;
    const chat = place % 5 === 2 ? chats[place % chats.length] : undefined;
    return {
      createdAt: now - (place * 7 + 1) * HOUR - index * 1000,
      ...(place % 8 === 3 && { favorite: true }),
      ...(place % 6 === 5 && { folderId: shelves[place % shelves.length] }),
      ...(chat && { threadId: chat.id }),
    };
  };
  made.forEach((file, index) => db.add(libraryFiles, { ...file, ...about(index, 37), ...(index % 20 === 5 && { shareId: newId().slice(0, 12) }) }));

  const shortId = () => newId().slice(0, 8);
  const common = (index: number) => ({ ...about(index, 53), shortId: shortId(), version: 1 });
  TEXTS.forEach((title, index) => db.add(documents, { ...common(index), title, content: index === 0 ? illustrated(notesOf(title), 'The view from the flat') : notesOf(title), format: 'markdown' }));
  ['moon.py', 'sorting.ts', 'poem.txt'].forEach((title, index) =>
    db.add(documents, { ...common(index + 20), title, content: codeOf(title), format: 'code', fileName: title, language: path.extname(title).slice(1) }),
  );
  const drawing = readableFiles().find(([name]) => name.endsWith('.svg'))?.[1] ?? '';
  db.add(documents, { ...common(24), title: 'A round clock', content: String(drawing), format: 'code', fileName: 'round-clock.svg', language: 'svg' });

  PAGES.forEach((title, index) => {
    const isApp = index % 3 === 1;
    const content = isApp
      ? `export default function App() {\n  return <h1>${title}</h1>;\n}\n`
      : `<!doctype html><meta name="viewport" content="width=device-width"><title>${title}</title><body style="font: 20px system-ui; padding: 24px"><h1>${title}</h1><p>Made for you.</p></body>`;
    const paint = (look: string) => files.storeUnmade('image/png', () => paintBytes(`${title} ${look}`, { width: 240, height: 180 }));
    const thumbs = index % 2 === 0 ? { thumbs: { light: paint('light'), dark: paint('dark') } } : {};
    db.add(pages, { ...common(index + 30), ...thumbs, title, content, kind: 'full', ...(isApp && { runtime: 'react' }) });
  });
}

export function seedFiles(ctx: MutationContext, count: number): void {
  const now = Date.now();
  for (let index = 0; index < count; index += 1) {
    ctx.db.add(libraryFiles, { ...codeFile(ctx, `Chapter ${index + 1}.ts`), createdAt: now - index * 60_000 });
  }
}
