import fs from 'node:fs';
import path from 'node:path';

import type { MutationContext } from '../backend/functions';
import type { Reply } from '../chat/reply';

const RATE = 8000;
const SECONDS = 40;
const NOTES = [262, 330, 392, 523, 392, 330];

/** A WAV file: a slow melody of plain tones. */
export function melody(): Buffer {
  const file = Buffer.alloc(44 + RATE * SECONDS);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write('data', 36);
  file.writeUInt32LE(RATE * SECONDS, 40);
  for (let at = 0; at < RATE * SECONDS; at += 1) {
    const time = at / RATE;
    const note = NOTES[Math.floor(time * 2) % NOTES.length] ?? 0;
    const fade = 1 - ((time * 2) % 1);
    file[44 + at] = 128 + Math.round(40 * fade * Math.sin(2 * Math.PI * note * time));
  }
  return file;
}

const sample = (name: string) => fs.readFileSync(path.join(import.meta.dirname, 'media', name));

/** The address of a file that the service now holds, with its name at the end. */
function held({ files }: MutationContext, name: string, type: string, bytes: Buffer): string {
  return `${files.url(files.store(type, bytes))}/${name}`;
}

const words = (ctx: MutationContext) => `Here is a melody.

[Slow melody](${held(ctx, 'melody.wav', 'audio/wav', melody())})

A boat on its way:

[A boat at dusk](${held(ctx, 'boat.webm', 'video/webm', sample('boat.webm'))})

And a ball that never comes to rest.

[A ball](${held(ctx, 'ball.gif', 'image/gif', sample('ball.gif'))})

Others keep theirs on sites of their own. A film, a song and a whole album:

https://www.youtube.com/watch?v=aqz-KE-bpKQ

https://soundcloud.com/korvu/slow-melody

[Evening songs](https://open.spotify.com/album/0123456789abcdefghijkl)

This file is broken, so no player can make anything of it.

${held(ctx, 'broken.mp4', 'video/mp4', Buffer.from('This is no film.'))}

${held(ctx, 'broken.mp3', 'audio/mpeg', Buffer.from('This is no song.'))}

Play what you like while I go on writing: whatever plays above must not mind that more words arrive below it. A sentence or two will do, and then a third one, so that there is time to press something.`;

export const media: Reply = {
  about: 'A reply with a sound, a film and an animated picture, players of other sites, and two files that can’t be played',
  title: 'Something to hear and see',
  parts: [{ step: { kind: 'file', op: 'search', query: 'melody, boat, ball' }, waitsFor: words }],
};
