import { execFile } from 'node:child_process';
import { createRequire } from 'node:module';
import os from 'node:os';
import path from 'node:path';
import { promisify } from 'node:util';
import { expect, inject, it } from 'vitest';

import { phoneScripts } from '../../scripts/lib/running-app.mjs';
import { scriptOf } from './device/phone';

const COMPILERS: Record<string, string> = { linux: 'linux64-bin/hermesc', darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' };

it("is written in what the phones' engine understands", async () => {
  const folder = path.dirname(createRequire(import.meta.url).resolve('hermes-compiler/package.json'));
  const compiler = path.join(folder, 'hermesc', COMPILERS[process.platform]!);
  const compiled = promisify(execFile)(compiler, ['-O0', '-w', '-emit-binary', '-out', os.devNull, scriptOf(phoneScripts.folder, inject('platform'))]);
  expect(await compiled).toEqual({ stdout: '', stderr: '' });
});
